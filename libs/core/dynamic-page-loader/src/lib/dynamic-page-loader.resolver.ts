import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, Resolve, RouterStateSnapshot } from '@angular/router';
import { PageFinder } from './page-finder.service';

/** Finds the page of an address before its screen opens. A failure goes to the screen too, which tells of it. */
@Injectable({ providedIn: 'root' })
export class CoreDynamicPageLoaderResolver implements Resolve<unknown> {
  private readonly pages = inject(PageFinder);

  resolve(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<unknown> {
    return this.pages.open(state.url).catch((failure: unknown) => failure);
  }
}
