import type { Route } from '@angular/router';

/** A screen that is still to come. */
export const soon = (heading: string): Route => ({
  loadComponent: () => import('./placeholder.page').then((file) => file.PlaceholderPage),
  data: { heading },
});
