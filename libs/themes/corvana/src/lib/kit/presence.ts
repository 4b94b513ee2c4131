import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';
import { PageHistory } from './page-history';

/**
 * Tells whether the customer is still on the page: work that ends after they have left must not navigate. Call it
 * in the injection context of the page's own component.
 */
export function presence(): () => boolean {
  const destroyRef = inject(DestroyRef);
  const router = inject(Router);
  const path = () => router.url.split('?')[0];
  const own = path();
  // The customer is on a modal until it closes, whatever the router's path.
  const isModal = Boolean(inject(IonModalToken, { optional: true }));
  return () => !destroyRef.destroyed && (isModal || path() === own);
}

/** The address where the customer is, or will be once the next page has loaded: on a slow network that takes a while. */
export const destinationOf = (router: Router) =>
  String(router.currentNavigation()?.extractedUrl ?? router.url);

/**
 * Tells whether the customer has stayed on the page where they have just tapped, for what opens late. A page to
 * which they are on the way counts as the one where they are.
 */
export function presenceSinceTap(router: Router): () => boolean {
  const path = () => destinationOf(router).split('?')[0];
  const own = path();
  return () => path() === own;
}

/**
 * Leads from a page that is done to its parent, and leaves no entry of the page in the browser's history for its
 * "back" to lead to. Of several parents it is the one where the customer came from, else the first.
 */
export function wayBack(...parents: [string, ...string[]]): () => Promise<void> {
  const navigation = inject(NavController);
  const history = inject(PageHistory);
  const isHere = presence();
  return async () => {
    if (!isHere()) return;
    const parent = parents.find((address) => address === history.below) ?? parents[0];
    await navigation.navigateBack(parent, { replaceUrl: true });
  };
}
