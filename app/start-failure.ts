const ERROR_DELAY_MS = 2000;
const FADE_MS = 300;

/** Puts the page's error block, with its button to start anew, in the place of the loading block. */
export function showStartFailure(): void {
  // Otherwise the page to which "back" leads would open below the error block.
  addEventListener('popstate', () => location.reload());
  setTimeout(() => {
    document.getElementById('init-error')?.classList.add('show');
    const loading = document.getElementById('main-loading');
    loading?.classList.add('fadeOut');
    setTimeout(() => loading?.remove(), FADE_MS);
  }, ERROR_DELAY_MS);
}
