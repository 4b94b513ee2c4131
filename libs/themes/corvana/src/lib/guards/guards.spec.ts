import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, type UrlTree } from '@angular/router';
import { AuthService, AuthUserService, BrevaneDataStore, NetworkStatus, QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { ShoppingCartService } from '@qov/plugins/store';
import { defer, of, ReplaySubject, type Subject, throwError } from 'rxjs';
import { FakeDialogs } from '../kit/fake-dialogs.testing';
import { StoreQuestion } from '../theme-corvana/store-question.service';
import { CheckoutGuard } from './checkout.guard';
import { ConnectionGuard } from './connection.guard';
import { OnboardingGuard } from './onboarding.guard';
import { CollectorGuard, DeliveryGuard, PackingGuard, PickupGuard } from './staff-work.guards';
import { StaffGuard } from './staff.guard';

type Person = Partial<UserModel> & { groups?: { id: string }[] };

const member = (id: string): Person => ({ is_staff: true, groups: [{ id }] as UserModel['groups'] });

describe('guards', () => {
  let users: ReplaySubject<Person | null>;
  let guesses: Subject<boolean>;
  let isStoreGuessed: boolean;
  const ask = vi.fn();
  const findRecord = vi.fn();
  const went = vi.fn();
  let dialogs: FakeDialogs;

  beforeEach(() => {
    users = new ReplaySubject(1);
    guesses = new ReplaySubject(1);
    dialogs = new FakeDialogs();
    [ask, findRecord, went].forEach((spy) => spy.mockReset());
    const askInTurn = async (isNeeded: () => boolean) => {
      if (isNeeded()) ask();
      isStoreGuessed = false;
    };
    const settings = { collector_groups: '1', delivery_groups: null, pickup_groups: 4 };
    TestBed.configureTestingModule({
      providers: [
        dialogs.provider,
        { provide: NetworkStatus, useValue: { isConnected: of(false) } },
        { provide: AuthUserService, useValue: { userChanges: users, setUser: vi.fn() } },
        { provide: AuthService, useValue: { isAuthenticated: () => of(!!localStorage.getItem('token')) } },
        { provide: BrevaneDataStore, useValue: { findRecord } },
        { provide: QOVConfig, useValue: { getCoreConfig: async () => settings } },
        {
          provide: ShoppingCartService,
          useValue: {
            hasGuessedWarehouse: guesses,
            isStoreGuessed: () => isStoreGuessed,
            setLocalStorageWarehouseIfHasAnyOnCart: vi.fn(),
          },
        },
        { provide: StoreQuestion, useValue: { askInTurn } },
      ],
    });
    const router = TestBed.inject(Router);
    router.navigated = true;
    vi.spyOn(router, 'navigateByUrl').mockImplementation(async (url) => went(String(url)));
  });

  afterEach(() => localStorage.clear());

  it.each<{ who: string; user: Person | null; staff: true | string; work?: Record<string, boolean> }>([
    { who: 'nobody', user: null, staff: '/welcome', work: { collector: false } },
    { who: 'a customer', user: { groups: [{ id: '1' }] as never }, staff: '/' },
    { who: 'staff in no group', user: member('9'), staff: '/', work: { collector: false } },
    { who: 'a collector', user: member('1'), staff: true, work: { collector: true, packing: false } },
    { who: 'a member of a group named by a number', user: member('4'), staff: '/', work: { pickup: false } },
    {
      who: 'a superuser',
      user: { is_superuser: true },
      staff: true,
      // The settings say nothing of packing, and leave deliveries to superusers.
      work: { collector: true, delivery: true, pickup: true, packing: false },
    },
  ])('$who enters the screens of the staff as the settings say', async ({ user, staff, work = {} }) => {
    users.next(user);
    localStorage.setItem('warehouse_id', '1');
    findRecord.mockReturnValue(throwError(() => new Error('offline')));
    const answer = await TestBed.inject(StaffGuard).canActivate();
    expect(answer === true || (answer as UrlTree).toString()).toBe(staff);
    expect(localStorage.getItem('warehouse_id')).toBe(staff === true ? null : '1');
    const doors: Record<string, Type<Pick<StaffGuard, 'canActivate'>>> = {
      collector: CollectorGuard,
      delivery: DeliveryGuard,
      pickup: PickupGuard,
      packing: PackingGuard,
    };
    for (const [name, isOpen] of Object.entries(work))
      expect(await TestBed.inject(doors[name]!).canActivate(), name).toBe(isOpen);
  });

  it('leads staff who typed in the address of work that is not theirs to their first screen', async () => {
    users.next(member('1'));
    TestBed.inject(Router).navigated = false;
    expect(String(await TestBed.inject(PickupGuard).canActivate())).toBe('/staff/dashboard');
  });

  it('reads the groups of a user who came without them', async () => {
    const user: Person = { id: '5', is_staff: true, groups: [] };
    users.next(user);
    findRecord.mockReturnValue(of(member('1')));
    expect(await TestBed.inject(CollectorGuard).canActivate()).toBe(true);
    expect(user.groups).toEqual([{ id: '1' }]);
  });

  it('admits nobody who signs out while their groups are read', async () => {
    users.next({ id: '5', is_staff: true, groups: [] });
    findRecord.mockReturnValue(
      defer(() => {
        users.next(null);
        return of(member('1'));
      }),
    );
    expect(await TestBed.inject(CollectorGuard).canActivate()).toBe(false);
    expect(TestBed.inject(AuthUserService).setUser).not.toHaveBeenCalled();
  });

  const home = { default_shipping_address: {} as UserModel['default_shipping_address'] };

  it.each<{ who: string; user: Person | null; to?: string }>([
    { who: 'a customer with an address', user: { username: '529', ...home } },
    { who: 'a customer without an address', user: { username: '529' }, to: '/auth/sign-up?refresh=1' },
    { who: 'a guest account', user: { username: 'guest_1', ...home }, to: '/auth/sign-up?refresh=1' },
    {
      who: 'a collector without an address',
      user: { username: '1', ...member('1') },
      to: '/staff/dashboard',
    },
    { who: 'staff in no group', user: { username: '1', ...member('9'), ...home } },
    { who: 'a superuser', user: { username: '1', ...member('1'), is_superuser: true, ...home } },
    { who: 'a user who could not be loaded', user: null },
  ])('$who enters the shop, then goes where they belong', async ({ user, to }) => {
    localStorage.setItem('token', 'valid');
    const answers: unknown[] = [];
    TestBed.inject(OnboardingGuard)
      .canActivate()
      .subscribe((answer) => answers.push(answer));
    expect(answers).toEqual([true]);
    users.next(user);
    await new Promise((done) => setTimeout(done));
    expect(went.mock.calls.flat()).toEqual(to ? [to] : []);
  });

  it('keeps a phone without connection out of the checkout, and visitors until they have signed up', async () => {
    expect(await TestBed.inject(ConnectionGuard).canActivate()).toBe(false);
    expect(dialogs.said).toHaveLength(1);
    TestBed.inject(Router).navigated = false;
    expect(String(await TestBed.inject(ConnectionGuard).canActivate())).toBe('/');
    TestBed.inject(CheckoutGuard).canActivate().subscribe();
    expect(went).toHaveBeenCalledWith('/auth/sign-up?refresh=1');
  });

  const guess = () => {
    isStoreGuessed = true;
    guesses.next(true);
  };

  it('welcomes new visitors, and asks once for each store that the cart had to guess', async () => {
    const guard = TestBed.inject(OnboardingGuard);
    const answers: string[] = [];
    const enter = () => guard.canActivate().subscribe((answer) => answers.push(answer.toString()));
    enter();
    localStorage.setItem('onboarding', 'done');
    users.next(null);
    guess();
    enter();
    expect(answers).toEqual(['/welcome', 'true']);
    await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(1));
    // After a sign-out the next cart has a guessed store again.
    guess();
    await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
  });

  it('asks staff for no store, but the customer who signs in after them', async () => {
    localStorage.setItem('token', 'valid');
    const enter = async (user: Person) => {
      users.next(user);
      TestBed.inject(OnboardingGuard).canActivate().subscribe();
      await new Promise((done) => setTimeout(done));
    };
    guess();
    await enter(member('1'));
    expect(ask).not.toHaveBeenCalled();
    await enter({ username: '529', ...home });
    await enter({ username: '529', ...home });
    expect(ask).toHaveBeenCalledTimes(1);
  });
});
