/*
 * Checks that `afterSaves` calls back once for each save that ends, and not when another form is
 * bound.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AbstractForm, type DataStore } from '@qov/core/data';
import { afterSaves } from './after-saves';

it('hears of each save that ends, also of one that begins and ends at once', () => {
  const makeForm = () => new AbstractForm({} as DataStore);
  const group = signal(makeForm());
  const run = vi.fn();
  TestBed.runInInjectionContext(() => afterSaves(group, run));
  const save = () => {
    group().formSubmiting = true;
    group().formSubmiting = false;
  };
  // The effect's first run only notes the form and its count, so it must come before the first
  // save.
  TestBed.tick();
  for (const ended of [1, 2]) {
    save();
    TestBed.tick();
    expect(run).toHaveBeenCalledTimes(ended);
  }
  group.set(makeForm());
  TestBed.tick();
  expect(run).toHaveBeenCalledTimes(2);
});
