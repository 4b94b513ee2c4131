import { inject, Injectable } from '@angular/core';
import { NavigationError, Router } from '@angular/router';
import { filter } from 'rxjs';
import { hasFiles } from './app-files';
import { Dialogs } from './dialogs.service';
import { PageHistory, type Return } from './page-history';

const NOT_OPENED = 'Não foi possível abrir esta página.';

/** Never resolves: nothing may go on until the reload, least of all an order. */
function reload(address: string): Promise<never> {
  if (location.href === location.origin + address) location.reload();
  else location.assign(address);
  return new Promise(() => undefined);
}

/** Loads the code of screens when they are first opened, and offers another try when that fails. */
@Injectable({ providedIn: 'root' })
export class ScreenLoader {
  private readonly dialogs = inject(Dialogs);
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private isTryingAgain = false;

  constructor() {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationError),
        filter(() => this.router.navigated),
      )
      .subscribe(({ url }) => void this.openAgain(url));
  }

  /** Offers to repeat the navigation that has failed: a return stays a return, but no other one becomes one. */
  private async openAgain(address: string): Promise<void> {
    const extras = this.router.currentNavigation()?.extras;
    const { isReturning } = this.history;
    const { page, isForward } = (extras?.state ?? {}) as Partial<Return>;
    this.history.isReturning = false;
    await this.tryAgain(
      NOT_OPENED,
      () => {
        this.history.isReturning = isReturning;
        return this.router.navigateByUrl(address, extras);
      },
      () => {
        if (isReturning || (page && !isForward)) this.history.returnTo(address);
        return reload(address);
      },
    );
  }

  /**
   * The code of a screen; undefined when the customer has given up or, according to `isWanted`, has moved on. `problem`
   * tells them what has not happened because the code is missing.
   */
  async load<T>(
    fetch: () => Promise<T>,
    isWanted = () => true,
    problem = NOT_OPENED,
  ): Promise<T | undefined> {
    try {
      const code = await fetch();
      return isWanted() ? code : undefined;
    } catch {
      if (!isWanted()) return undefined;
      return this.tryAgain(problem, () => this.load(fetch, isWanted, problem));
    }
  }

  private async tryAgain<T>(
    problem: string,
    retry: () => Promise<T>,
    restart = () => reload(this.router.url),
  ): Promise<T | undefined> {
    // Some browsers don't request a script again that has failed once: only a reload helps.
    if (this.isTryingAgain && (await hasFiles()) !== undefined) return restart();
    const wantsTo = await this.dialogs.ask('Falha de conexão', problem, {
      yes: 'Tentar de novo',
      no: 'Agora não',
    });
    if (!wantsTo) return undefined;
    if ((await hasFiles()) === false) return restart();
    this.isTryingAgain = true;
    try {
      return await retry();
    } finally {
      this.isTryingAgain = false;
    }
  }
}
