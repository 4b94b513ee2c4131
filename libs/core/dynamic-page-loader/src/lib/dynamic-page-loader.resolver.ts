import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, Resolve, RouterStateSnapshot } from '@angular/router';
import { PageFinder, type PageOpening } from './page-finder.service';

/**
 * Requests the CMS page of an address without waiting for it: its screen opens at once, and shows the answer when
 * it arrives.
 */
@Injectable({ providedIn: 'root' })
export class CoreDynamicPageLoaderResolver implements Resolve<PageOpening> {
  private readonly pages = inject(PageFinder);

  resolve(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): PageOpening {
    return this.pages.open(state.url);
  }
}
