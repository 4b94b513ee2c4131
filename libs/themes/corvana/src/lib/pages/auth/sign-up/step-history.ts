import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { PageHistory } from '../../../kit';

const pathOf = (address: string) => address.split(/[?#]/, 1)[0];

const stepIn = (text: unknown) => (/^[1-9]$/.test(String(text)) ? Number(text) : 1);

/**
 * Gives each step of a page its own entry in the browser's history, by the query parameter `step`. Needs the injection
 * context of a component on that page.
 */
export class StepHistory {
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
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

  /** Customers may tap faster than the router moves. */
  async goTo(step: number): Promise<void> {
    this.movesLeft++;
    this.lastMove = this.lastMove.then(() => this.open(step)).finally(() => this.movesLeft--);
    await this.lastMove;
  }

  private async open(step: number): Promise<void> {
    // The customer has left the page while the server was asked whether a field is right.
    if (pathOf(this.router.url) !== this.path || step === this.step) return;
    const url = this.router.createUrlTree([], {
      queryParams: { step: step > 1 ? step : null },
      queryParamsHandling: 'merge',
    });
    this.history.isReturning = step < this.step;
    await this.router.navigateByUrl(url);
  }
}
