import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { SIGN_UP_DRAFT } from '@qov/core/services';
import { fromEvent, merge } from 'rxjs';
import { customerId } from '../../../kit';

/** Long enough to look up a number in another app, and too short for somebody else to get hold of the phone. */
const DRAFT_LIFETIME_MS = 20 * 60_000;

const SECRETS = ['password', 'confirmPassword'];

interface Kept {
  until: number;
  values: Record<string, unknown>;
  /** The names of the fields that the customer has changed. */
  changed: string[];
}

/**
 * Keeps the values of a form, except the passwords: customers may leave the page and come back, and phones may unload
 * it meanwhile. Needs the injection context of the form's component.
 */
export class Draft {
  private readonly customer = customerId();
  /** The id of the customer who fills in the form; empty for visitors. */
  private readonly owner = this.customer() ?? '';
  private readonly entry = SIGN_UP_DRAFT + this.owner;
  private readonly moments = merge(
    // Counts the time from when the customer turns to another app.
    fromEvent(document, 'visibilitychange'),
    this.form.valueChanges,
  ).pipe(takeUntilDestroyed());

  constructor(private readonly form: FormGroup) {}

  /** Fills in what the same customer has typed before, and keeps the form's values from then on. */
  resume(): void {
    const kept = JSON.parse(sessionStorage.getItem(this.entry) ?? 'null') as Kept | null;
    if (kept && kept.until > Date.now()) {
      for (const name of kept.changed) this.form.get(name)!.markAsDirty();
      this.form.patchValue(kept.values);
    }
    this.moments.subscribe(() => this.keep());
  }

  drop(): void {
    sessionStorage.removeItem(this.entry);
  }

  private keep(): void {
    // Somebody has signed in or out, which has ended this draft.
    if ((this.customer() ?? '') !== this.owner) return;
    const { controls } = this.form;
    const changed = Object.keys(controls).filter((name) => controls[name]!.dirty && !SECRETS.includes(name));
    const kept: Kept = { until: Date.now() + DRAFT_LIFETIME_MS, values: this.form.getRawValue(), changed };
    const withoutSecrets = (name: string, value: unknown) => (SECRETS.includes(name) ? undefined : value);
    sessionStorage.setItem(this.entry, JSON.stringify(kept, withoutSecrets));
  }
}
