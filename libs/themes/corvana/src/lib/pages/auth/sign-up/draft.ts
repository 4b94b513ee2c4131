import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { fromEvent } from 'rxjs';
import type { Steps } from './steps';

const ENTRY = 'sign_up';

/** Time to look a number up, and too little for a phone without a sign-in to change hands. */
const KEPT_FOR = 20 * 60_000;

const SECRETS = ['password', 'confirmPassword'];

interface Kept {
  owner: string;
  step: number;
  until: number;
  values: Record<string, unknown>;
}

/**
 * Keeps what was typed into a form, except the passwords, until its page is left. Phones unload a page while its customer
 * looks up a number in another app, and load it again when they return. To be made with the component that has the form.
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
    const until = Date.now() + KEPT_FOR;
    const kept: Kept = { owner, step: steps.current(), until, values: form.getRawValue() };
    const withoutSecrets = (name: string, value: unknown) => (SECRETS.includes(name) ? undefined : value);
    sessionStorage.setItem(ENTRY, JSON.stringify(kept, withoutSecrets));
  }

  /** Fills in what the same customer has typed before; `owner` is the id of one who is signed in. */
  resume(owner = ''): void {
    this.owner = owner;
    const kept = JSON.parse(sessionStorage.getItem(ENTRY) ?? 'null') as Kept | null;
    if (kept?.owner !== owner || kept.until < Date.now()) return;
    this.form.patchValue(kept.values);
    this.steps.current.set(kept.step);
  }
}

export const dropDraft = () => sessionStorage.removeItem(ENTRY);
