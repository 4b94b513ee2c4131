/**
 * Marks pictures that can't be loaded, so that the style sheet leaves their place empty, where browsers would show a
 * broken one. Components may answer the same `error` event with a picture of their own.
 */
export function markMissingPictures(): void {
  const mark = ({ type, target }: Event) => {
    if (target instanceof HTMLImageElement) target.classList.toggle('missing', type === 'error');
  };
  // Capture phase: the events don't bubble.
  for (const type of ['load', 'error']) document.addEventListener(type, mark, { capture: true });
}
