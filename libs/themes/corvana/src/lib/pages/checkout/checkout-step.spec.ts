import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { AnalyticsService } from '@qov/core/services';
import { ShoppingCartService, type CartModel } from '@qov/plugins/store';
import { BehaviorSubject, of, Subject } from 'rxjs';
import { FakeDialogs } from '../../kit/fake-dialogs.testing';
import { CheckoutStep } from './checkout-step';

@Component({ template: '' })
class StepPage {
  readonly step = new CheckoutStep('booking', 'StepPage');
}

const cart = { id: '7' } as CartModel;
const carts = new Subject<CartModel>();
const dismiss = vi.fn();
let stepShown: string;
beforeEach(() => (stepShown = 'booking'));

function open(redirect?: string, isOverPage = false) {
  const query = new BehaviorSubject({ redirect });
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      new FakeDialogs().provider,
      { provide: AnalyticsService, useValue: {} },
      { provide: ActivatedRoute, useValue: { queryParams: query } },
      {
        provide: ShoppingCartService,
        useValue: {
          cartChanges: carts,
          setCheckoutStep: vi.fn(),
          getCheckoutStep: () => stepShown,
          getCheckoutNextStepRoute: () => of({ route: ['checkout', 'select-payment'], options: {} }),
        },
      },
      { provide: IonModalToken, useValue: isOverPage ? { dismiss } : null },
    ],
  });
  const went = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const { step } = TestBed.createComponent(StepPage).componentInstance;
  // The redirect still counts after the page has removed it from its address.
  query.next({ redirect: undefined });
  return { step, went };
}

it.each([
  { redirect: undefined, to: '/checkout/select-payment' },
  { redirect: '/checkout/review-order', to: '/checkout/review-order' },
  { redirect: '//elsewhere.example', to: '/checkout/select-payment' },
])('leads on to $to when a link asks for $redirect', async ({ redirect, to }) => {
  const { step, went } = open(redirect);
  expect(await step.save('', () => of(cart), vi.fn())).toBe(true);
  expect(went.mock.calls.map(([url]) => String(url))).toEqual([to]);
});

it('hands the cart back to the page that it lies over', async () => {
  const { step, went } = open('/home', true);
  await step.save('', () => of(cart), vi.fn());
  expect(dismiss).toHaveBeenCalledWith({ cart });
  expect(went).not.toHaveBeenCalled();
});

it.each([
  { how: 'had to go to another step', leave: () => (stepShown = 'select-shipping') },
  {
    how: 'has gone back to their cart',
    leave: () => vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/home/cart'),
  },
])('leads nobody on who $how while it saved', async ({ leave }) => {
  const { step, went } = open();
  const answer = new Subject<CartModel>();
  const saving = step.save('', () => answer, vi.fn());
  leave();
  answer.next(cart);
  await saving;
  expect(went).not.toHaveBeenCalled();
});

it('takes two quick taps for one', async () => {
  const { step } = open();
  const answer = new Subject<CartModel>();
  const save = vi.fn(() => answer);
  const taps = [step.save('', save, vi.fn()), step.save('', save, vi.fn())];
  answer.next(cart);
  await Promise.all(taps);
  expect(save).toHaveBeenCalledOnce();
});

const ANA = '2';
it.each([
  { when: 'the cart gets another choice', later: [{ user: ANA, slot: '16h' }], left: '16h' },
  { when: 'that one has ended', later: [{ user: ANA, slot: '16h' }, { user: ANA }], left: '16h' },
  { when: 'the customer signs in again', later: [{}, { user: ANA, slot: '8h' }], left: '10h' },
  { when: 'somebody else signs in', later: [{}, { user: '3', slot: '8h' }], left: undefined },
])('leaves $left of a pick when $when', ({ later, left }) => {
  const { step } = open();
  const pick = TestBed.runInInjectionContext(() => step.pick(({ booking_slot }) => booking_slot?.id));
  const publish = ({ user, slot }: { user?: string; slot?: string }) =>
    carts.next({ user: user && { id: user }, booking_slot: slot && { id: slot } } as CartModel);
  publish({ user: ANA, slot: '8h' });
  pick.set('10h');
  later.forEach(publish);
  expect(pick()).toBe(left);
});
