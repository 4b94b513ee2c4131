/** An empty picture, so flat that it takes only the room which a style sheet reserves. */
const NOTHING = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 999 1"/>';

/**
 * Leaves the place of a picture that can't be loaded empty, where browsers would show a broken one, and tries again once
 * the phone is online. Components may answer the same `error` event with a picture of their own.
 */
export function hideMissingPictures(): void {
  const hide = ({ target: picture }: Event) => {
    if (!(picture instanceof HTMLImageElement)) return;
    const { src } = picture;
    picture.src = NOTHING;
    const retry = () => {
      if (picture.src === NOTHING) picture.src = src;
    };
    window.addEventListener('online', retry, { once: true });
  };
  // Capture phase: the event doesn't bubble.
  document.addEventListener('error', hide, { capture: true });
}
