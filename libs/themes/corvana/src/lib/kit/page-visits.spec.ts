/*
 * Opens a page with a form field, pretends that the phone sleeps for some minutes, and reads how
 * often `pageVisits` has counted. The cases vary the length of the sleep and what is in use on the
 * page or over it.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { pageVisits } from './page-visits';

@Component({ imports: [ReactiveFormsModule], template: '<input [formControl]="name" />' })
class FormPage {
  readonly name = new FormControl('');
  readonly visits = pageVisits();
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// The limit is five minutes: 6 minutes count as a second visit, 4 do not. Input or a save keeps
// the count at 1 even after 6.
it.each([
  { minutes: 6, what: 'an untouched form', visits: 2 },
  { minutes: 4, what: 'an untouched form', visits: 1 },
  { minutes: 6, what: 'typed text', typed: 'Ana', visits: 1 },
  {
    minutes: 6,
    what: 'typed text in a window',
    over: '<ion-modal><i class="ng-dirty"></i></ion-modal>',
    visits: 1,
  },
  { minutes: 6, what: 'a save under way', over: '<ion-loading></ion-loading>', visits: 1 },
])('counts $visits visits after $minutes minutes of sleep with $what', async (given) => {
  // Only the date is faked: timers stay real, so `whenStable` can still finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  const page = TestBed.createComponent(FormPage);
  await page.whenStable();
  if (given.typed) {
    const field = (page.nativeElement as HTMLElement).querySelector('input')!;
    field.value = given.typed;
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new Event('blur'));
    await page.whenStable();
  }
  const overlay = document.createElement('div');
  overlay.innerHTML = given.over ?? '';
  document.body.append(overlay);

  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  // Notes the start of the absence, so it must come before the clock moves.
  document.dispatchEvent(new Event('visibilitychange'));
  vi.setSystemTime(Date.now() + given.minutes * 60_000);
  hidden.mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(page.componentInstance.visits()).toBe(given.visits);
  overlay.remove();
});
