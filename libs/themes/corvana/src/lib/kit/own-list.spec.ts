import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { AddressModel, QueryResult, type Query } from '@qov/core/data';
import { BrevaneDataStore, TokenStorage } from '@qov/core/services';
import { NEVER, of } from 'rxjs';
import { ownList } from './own-list';

@Component({ template: '' })
class AddressPage {
  readonly text = signal('');
  readonly addresses = ownList(AddressModel, (user) => ({ filter: { user, nickname: this.text() } }));
}

it('starts anew when a signal in its query changes', async () => {
  const token = { isValid: () => true, payload: { user_id: 2 } };
  // The unused parameters give the recorded calls their types, so that the query can be picked out
  // below.
  const findAll = vi.fn((_model: unknown, _query: Query) => of(new QueryResult([], {})));
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      { provide: TokenStorage, useValue: { changes: of(token) } },
      { provide: BrevaneDataStore, useValue: { findAll, writes: NEVER } },
    ],
  });
  const page = TestBed.createComponent(AddressPage);
  await page.whenStable();
  page.componentInstance.text.set('casa');
  await page.whenStable();
  // Comparing the whole list also rules out extra requests. `NEVER` reports no writes, so the
  // second request comes from "casa" alone.
  expect(findAll.mock.calls.map(([, query]) => query)).toEqual([
    { filter: { user: '2', nickname: '' }, page: { number: 1 } },
    { filter: { user: '2', nickname: 'casa' }, page: { number: 1 } },
  ]);
});
