import { effect, inject } from '@angular/core';
import { Router } from '@angular/router';
import { PageTitles } from '@qov/core/services';

/**
 * Titles a page by what it shows, in place of its route's title, once that is loaded. Call it in the constructor of
 * the page: only then the router's URL is surely the page's own.
 */
export function namePage(name: () => string | undefined): void {
  const titles = inject(PageTitles);
  const address = inject(Router).url;
  effect(() => {
    const known = name();
    if (known) titles.setName(address, known);
  });
}
