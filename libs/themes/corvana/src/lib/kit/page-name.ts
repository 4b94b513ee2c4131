import { effect, inject } from '@angular/core';
import { Router } from '@angular/router';
import { PageTitles } from '@qov/core/services';

/**
 * Titles a page by what it shows, in place of its route's title, once that is known. To be called while the
 * page's own component is being made: its address is the router's then.
 */
export function namePage(name: () => string | undefined): void {
  const titles = inject(PageTitles);
  const address = inject(Router).url;
  effect(() => {
    const known = name();
    if (known) titles.setName(address, known);
  });
}
