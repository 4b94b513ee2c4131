/**
 * Calls `format` after each entry into an input inside `host`, before other listeners read the text. Some phone
 * keyboards compose a text and replace it with each key: if it was formatted meanwhile, they would enter it twice. So
 * while `hasFormat`, listeners hear of a composed text only when it is finished.
 */
export function formatTyped(
  host: HTMLElement,
  hasFormat: () => boolean,
  format: (box: HTMLInputElement) => void,
): void {
  const listen = (type: 'input' | 'compositionend', run: (event: Event) => void) =>
    host.addEventListener(type, run, { capture: true });
  listen('input', (event) => {
    if (hasFormat() && (event as InputEvent).isComposing) event.stopImmediatePropagation();
    else format(event.target as HTMLInputElement);
  });
  // Browsers fire no `input` event for the finished text.
  listen('compositionend', ({ target }) => {
    if (hasFormat()) target!.dispatchEvent(new InputEvent('input', { bubbles: true }));
  });
}

/** Formats the text that is being typed into an input. The caret stays behind the character that it followed. */
export function layOutTyped(box: HTMLInputElement, layOut: (text: string) => string): void {
  const typed = box.value;
  const text = layOut(typed);
  if (text === typed) return;
  const caret = box.selectionStart ?? typed.length;
  box.value = text;
  const place = caret === typed.length ? text.length : placeBehind(typed.slice(0, caret), text);
  box.setSelectionRange(place, place);
}

/** The caret's place in the formatted text, with as many letters and digits before it as in the typed one. */
function placeBehind(before: string, text: string): number {
  const characters = countCharacters(before);
  const holds = (place: number) => countCharacters(text.slice(0, place)) === characters;
  if (holds(before.length)) return before.length;
  let place = 0;
  while (place < text.length && !holds(place)) place++;
  return place;
}

/** Counts letters and digits, which the user types; all other characters belong to the format. */
export const countCharacters = (text: string): number => text.replace(/[^\p{L}\d]/gu, '').length;
