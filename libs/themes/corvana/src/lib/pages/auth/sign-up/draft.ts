import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { fromEvent } from 'rxjs';
import type { Steps } from './steps';

const ENTRY = 'sign_up';

/** Long enough to look up a number in another app, and too short for somebody else to get hold of the phone. */
const DRAFT_LIFETIME_MS = 20 * 60_000;

const SECRETS = ['password', 'confirmPassword'];

interface Kept {
  owner: string;
  step: number;
  until: number;
  values: Record<string, unknown>;
}

/**
 * Keeps the values of a form, except the passwords, until the customer leaves its page: phones may unload the page
 * while they look up a number in another app. Needs the injection context of the form's component.
 */
export class Draft {
  private owner = '';

  constructor(
    private readonly form: FormGroup,
    private readonly steps: Steps,
  ) {
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.keep());
    inject(DestroyRef).onDestroy(dropDraft);
  }

  private keep(): void {
    const { owner, steps, form } = this;
    const until = Date.now() + DRAFT_LIFETIME_MS;
    const kept: Kept = { owner, step: steps.current(), until, values: form.getRawValue() };
    const withoutSecrets = (name: string, value: unknown) => (SECRETS.includes(name) ? undefined : value);
    sessionStorage.setItem(ENTRY, JSON.stringify(kept, withoutSecrets));
  }

  /** Fills in the draft of the same customer. `owner` is the id of a signed-in user, empty for visitors. */
  resume(owner = ''): void {
    this.owner = owner;
    const kept = JSON.parse(sessionStorage.getItem(ENTRY) ?? 'null') as Kept | null;
    if (kept?.owner !== owner || kept.until < Date.now()) return;
    this.form.patchValue(kept.values);
    this.steps.current.set(kept.step);
  }
}

export const dropDraft = () => sessionStorage.removeItem(ENTRY);
