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

/**
 * Formats the text that is being typed into an input. The caret stays behind the character that it followed.
 * `hasLength`: the format has a fixed number of places.
 */
export function layOutTyped(
  box: HTMLInputElement,
  layOut: (text: string) => string,
  hasLength: boolean,
): void {
  if (hasLength) dropExcess(box, layOut);
  const typed = box.value;
  const text = layOut(typed);
  if (text === typed) return;
  const caret = box.selectionStart ?? typed.length;
  box.value = text;
  const place = caret === typed.length ? text.length : placeBehind(typed.slice(0, caret), text);
  box.setSelectionRange(place, place);
}

/**
 * As with `maxlength`, a full field takes no further character: drops the typed ones that would push out what stands
 * behind the caret.
 */
function dropExcess(box: HTMLInputElement, layOut: (text: string) => string): void {
  const { value } = box;
  const end = box.selectionStart ?? value.length;
  const without = (dropped: number) => value.slice(0, end - dropped) + value.slice(end);
  const isTooLong = (text: string) => countCharacters(layOut(text)) < countCharacters(text);
  let dropped = 0;
  while (end < value.length && dropped < end && isTooLong(without(dropped))) dropped++;
  if (!dropped) return;
  box.value = without(dropped);
  box.setSelectionRange(end - dropped, end - dropped);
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
