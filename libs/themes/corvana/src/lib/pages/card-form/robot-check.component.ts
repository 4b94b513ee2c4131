/*
 * Fetches the shop's site key and, only if there is one, loads Google's script before the key is
 * passed on. An effect waits until both the key and the placeholder element are there, then hands
 * them to begin, which draws the widget or settles the field at once. After that the widget's
 * callbacks write to the field, and renew empties it for another attempt.
 */
import { Component, effect, type ElementRef, inject, input, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { BrevaneDataStore } from '@qov/core/services';
import { from, map, of, switchMap, type Observable } from 'rxjs';
import { LoadedComponent } from '../../kit';

interface Widgets {
  render(place: HTMLElement, options: Record<string, unknown>): number;
  reset(widget: number): void;
}
type WithWidgets = Window & { grecaptcha?: { ready(act: () => void): void } & Widgets };

const SCRIPT = 'https://www.google.com/recaptcha/api.js?render=explicit&hl=pt-BR';

/** Shows a reCAPTCHA if the shop has a key for it. The field gets the token that proves the customer's answer. */
@Component({
  selector: 'qov-robot-check',
  imports: [LoadedComponent],
  template: `
    <qov-loaded [of]="check">
      <ng-template #bones></ng-template>
      <ng-template #content><div #place></div></ng-template>
    </qov-loaded>
  `,
  styles: `
    :host {
      display: grid;
      justify-content: center;
    }
  `,
})
export class RobotCheckComponent {
  private readonly store = inject(BrevaneDataStore);

  readonly field = input.required<FormControl<string>>();

  private readonly place = viewChild<ElementRef<HTMLElement>>('place');
  /**
   * The number that render returned, undefined while nothing is drawn. The first widget on a page
   * has number 0, so test it against undefined and not for truth.
   */
  private widget?: number;

  /** The shop's key, once the script that draws the widget is loaded. Empty if the shop has none. */
  protected readonly check = rxResource({
    // An empty key skips the script altogether. If the request or the script fails, the resource
    // holds an error and no value.
    stream: (): Observable<string> =>
      this.store.httget<{ data?: { site_key?: string } }>('api/google-recaptcha/site-key/').pipe(
        map(({ data }) => data?.site_key ?? ''),
        switchMap((key) => (key ? from(loadWidgets()).pipe(map(() => key)) : of(key))),
      ),
  });

  constructor() {
    effect(() => {
      const place = this.place();
      // Reading the value of a failed resource throws, hence hasValue first. An empty key counts
      // as a value, so a shop without one gets to begin too.
      if (place && this.check.hasValue()) this.begin(place.nativeElement, this.check.value());
    });
  }

  private begin(place: HTMLElement, key: string): void {
    if (!key) return this.field().setValue('Not Necessary');
    // The effect may run again, and reCAPTCHA refuses to draw twice in one element, so an existing
    // widget is kept. A key that isn't empty arrives only after the script is ready, which is why
    // widgets() is defined here.
    this.widget ??= widgets()!.render(place, {
      sitekey: key,
      callback: (proof: string) => this.field().setValue(proof),
      'expired-callback': () => this.field().setValue(''),
    });
  }

  /** A token counts for one request, even if that request fails. */
  renew(): void {
    // Without a widget no callback would fill the field again, so the fixed text from begin must
    // stay.
    if (this.widget === undefined) return;
    this.field().setValue('');
    widgets()!.reset(this.widget);
  }
}

const widgets = () => (window as WithWidgets).grecaptcha;

function loadWidgets(): Promise<void> {
  return new Promise((resolve, reject) => {
    // The script's load event can come before the API can be used; ready calls back once it can.
    const isReady = () => widgets()!.ready(resolve);
    // An earlier call may have loaded the script already. A second tag isn't needed then.
    if (widgets()) return isReady();
    const script = document.createElement('script');
    script.src = SCRIPT;
    script.onload = isReady;
    script.onerror = () => {
      // Leaves no dead tag behind, as another attempt appends its own.
      script.remove();
      reject(new Error('The robot check did not load'));
    };
    document.head.append(script);
  });
}
