export const OVERLAYS = ['Alert', 'ActionSheet', 'Loading', 'Modal', 'Popover'];
const OPEN = ':is(ion-alert, ion-action-sheet, ion-loading, ion-modal, ion-popover):not(.overlay-hidden)';

/**
 * An open overlay hides the screens below it from screen readers, and the last one that closes shows them
 * again. When two close at the same moment, each takes the other for open, and nobody does.
 */
export function revealAfterOverlays(document: Document): void {
  const reveal = () => {
    if (document.querySelector(OPEN)) return;
    document.querySelector('ion-app > ion-router-outlet')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  };
  // The overlay leaves the page right after it has told of its end.
  for (const name of OVERLAYS) document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(reveal));
}
