import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom, Subject, timeout } from 'rxjs';

/** How long a move may take. Browsers drop the oldest entries of a long history and stay where they are then. */
const MOVE_MS = 1000;

/** The part of a history entry's state that tells where the other steps lie. */
interface EntryState {
  /** By step: how far its entry lies above the lowest one of this sign-up. */
  places?: Record<number, number>;
  /** How many entries of overlays, most of them closed, lie between the step's own entry and this one. */
  overlays?: number;
}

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

  /** Goes back to the entry of an earlier step, or adds one for the next step. */
  async goTo(step: number): Promise<void> {
    await this.move(() => this.open(step));
  }

  /** Goes back to the lowest entry: what replaces it has no step below. From then on there are no arrivals. */
  async leave(): Promise<void> {
    this.movesLeft++;
    await this.move(() => this.descend(0));
  }

  /** Moves take their time in a browser, and customers may tap faster. */
  private async move(work: () => Promise<unknown>): Promise<void> {
    this.movesLeft++;
    this.lastMove = this.lastMove.then(work).finally(() => this.movesLeft--);
    await this.lastMove;
  }

  private async open(step: number): Promise<void> {
    // The customer has left the page while the server was asked whether a field is right.
    if (pathOf(this.router.url) !== this.path) return;
    const { places = {}, overlays = 0 } = stateOfEntry();
    const place = places[this.step] ?? 0;
    if (step > this.step)
      await this.write(step, { ...places, [this.step]: place, [step]: place + overlays + 1 });
    else if (step < this.step) {
      await this.descend(places[step] ?? 0);
      // The phone's "back" from another page has led to a new entry, which has none of the steps below.
      if (places[step] === undefined) await this.write(step, {}, true);
    }
  }

  private async write(step: number, places: EntryState['places'], replaceUrl = false): Promise<void> {
    await this.router.navigate([], {
      queryParams: { step: step > 1 ? step : null },
      queryParamsHandling: 'merge',
      state: { places },
      replaceUrl,
    });
  }

  private async descend(target: number): Promise<void> {
    const { places = {}, overlays = 0 } = stateOfEntry();
    const place = places[this.step] ?? 0;
    if (place <= target) return;
    const isThere = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      timeout(MOVE_MS),
    );
    const end = firstValueFrom(isThere).catch(() => undefined);
    history.go(target - place - overlays);
    await end;
  }
}

const stateOfEntry = () => (history.state ?? {}) as EntryState;
