import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, Resolve, RouterStateSnapshot } from '@angular/router';
import { PageFinder, type PageOpening } from './page-finder.service';

/** Asks for the page of an address while its screen opens, which shows what comes of it. */
@Injectable({ providedIn: 'root' })
export class CoreDynamicPageLoaderResolver implements Resolve<PageOpening> {
  private readonly pages = inject(PageFinder);

  resolve(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): PageOpening {
    return this.pages.open(state.url);
  }
}
