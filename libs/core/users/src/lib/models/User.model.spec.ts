import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BrevaneDataStore } from '@qov/core/services';
import { UserModel } from './User.model';

describe('UserModel', () => {
  let store: BrevaneDataStore;
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [BrevaneDataStore, provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(BrevaneDataStore);
  });

  it.each([
    { typed: ' Ana Maria Souza Lima ', names: ['Ana', 'Maria Souza', 'Lima'], read: 'Ana Maria Souza Lima' },
    { typed: 'Ana Lima', names: ['Ana', '', 'Lima'], read: 'Ana Lima' },
    { typed: 'Ana   Lima', names: ['Ana', ' ', 'Lima'], read: 'Ana   Lima' },
    { typed: 'Ana', names: ['Ana', 'Old', 'Name'], read: 'Ana Old Name' },
  ])('takes the full name "$typed" apart', ({ typed, names, read }) => {
    const user = store.createRecord(UserModel, { first_name: 'Some', middle_name: 'Old', last_name: 'Name' });
    user.full_name = typed;
    expect([user.first_name, user.middle_name, user.last_name]).toEqual(names);
    expect(user.full_name).toBe(read);
  });

  it('shows the names that there are', () => {
    expect(store.createRecord(UserModel, { last_name: 'Lima' }).full_name).toBe('Lima');
    expect(store.createRecord(UserModel, { first_name: 'Ana' }).name).toBe('Ana ');
  });

  it('keeps its own data empty at first without ever wiping what the server holds', () => {
    const server = TestBed.inject(HttpTestingController);
    let user!: UserModel;
    store.findRecord(UserModel, '1').subscribe((found) => (user = found));
    server
      .expectOne('/api/user/1')
      .flush({ data: { type: 'User', id: '1', attributes: { data: { a: 1 } } } });
    expect(user.data).toEqual({});
    user.phone = '11';
    user.save().subscribe();
    expect(server.expectOne('/api/user/1').request.body.data.attributes).toEqual({ phone: '11' });
  });
});
