import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom, Subject, timeout } from 'rxjs';
import { goBackTo } from '../../../kit';

/** How long a move may take. Browsers drop the oldest entries of a long history and stay where they are then. */
const MOVE_MS = 1000;

const pathOf = (address: string) => address.split(/[?#]/, 1)[0];

const stepIn = (text: unknown) => (/^[1-9]$/.test(String(text)) ? Number(text) : 1);

/**
 * Gives each step of a page its own entry in the browser's history, by the query parameter `step`. Needs the injection
 * context of a component on that page.
 */
export class StepHistory {
  private readonly router = inject(Router);
  private readonly path = pathOf(this.router.url);
  private readonly arrived = new Subject<number>();
  private lastMove: Promise<unknown> = Promise.resolve();
  private movesLeft = 0;

  /** The step of the current entry. */
  step = 1;
  /** Emits when the customer has come to another step without the app: by "back", "forward" or a link. */
  readonly arrivals = this.arrived.asObservable();

  constructor() {
    inject(ActivatedRoute)
      .queryParams.pipe(takeUntilDestroyed())
      .subscribe(({ step }) => {
        this.step = stepIn(step);
        if (!this.movesLeft) this.arrived.next(this.step);
      });
  }

  /** Goes back to the entry of an earlier step, or adds one for the next step. Customers may tap faster than it moves. */
  async goTo(step: number): Promise<void> {
    this.movesLeft++;
    this.lastMove = this.lastMove.then(() => this.open(step)).finally(() => this.movesLeft--);
    await this.lastMove;
  }

  private async open(step: number): Promise<void> {
    // The customer has left the page while the server was asked whether a field is right.
    if (pathOf(this.router.url) !== this.path || step === this.step) return;
    const isBelow = step < this.step;
    const url = this.router.createUrlTree([], {
      queryParams: { step: step > 1 ? step : null },
      queryParamsHandling: 'merge',
    });
    if (isBelow && goBackTo(String(url))) await this.untilThere();
    // The phone's "back" from another page has led to a new entry, which has none of the steps below.
    else await this.router.navigateByUrl(url, { replaceUrl: isBelow });
  }

  private async untilThere(): Promise<void> {
    const isThere = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      timeout(MOVE_MS),
    );
    await firstValueFrom(isThere).catch(() => undefined);
  }
}
