/** An empty picture, so flat that it takes only the room which a style sheet reserves. */
const NOTHING = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 999 1"/>';

/**
 * Leaves the place of a picture that can't be loaded empty, where browsers would show a broken one. Components may answer
 * the same `error` event with a picture of their own.
 */
export function hideMissingPictures(): void {
  const hide = ({ target }: Event) => {
    if (target instanceof HTMLImageElement) target.src = NOTHING;
  };
  // Capture phase: the event doesn't bubble.
  document.addEventListener('error', hide, { capture: true });
}
