/**
 * Calls `format` after each entry into an input inside `host`, before other listeners read the text. Some phone
 * keyboards compose a text and replace it with each key: if it was formatted meanwhile, they would enter it twice. So
 * while `hasFormat`, listeners hear of a composed text only when it is finished.
 */
export function formatTyped(
  host: HTMLElement,
  hasFormat: () => boolean,
  format: (box: HTMLInputElement, typed: string) => void,
): void {
  const listen = (type: 'input' | 'compositionend', run: (event: Event) => void) =>
    host.addEventListener(type, run, { capture: true });
  listen('input', (event) => {
    if (hasFormat() && (event as InputEvent).isComposing) event.stopImmediatePropagation();
    else format(event.target as HTMLInputElement, (event as InputEvent).data ?? '');
  });
  // Browsers fire no `input` event for the finished text.
  listen('compositionend', (event) => {
    const { data } = event as CompositionEvent;
    if (hasFormat()) event.target!.dispatchEvent(new InputEvent('input', { bubbles: true, data }));
  });
}

/**
 * Formats the text that is being typed into an input. The caret stays behind the character that it followed.
 * `typed` is what was just entered, for a format with a fixed number of places.
 */
export function layOutTyped(box: HTMLInputElement, layOut: (text: string) => string, typed = ''): void {
  dropExcess(box, layOut, typed);
  const { value } = box;
  const text = layOut(value);
  if (text === value) return;
  const caret = box.selectionStart ?? value.length;
  box.value = text;
  // A format leaves out what stands at the front, such as a country code, or what has just been typed.
  const lost = Math.max(0, countCharacters(value) - countCharacters(text));
  const place = caret === value.length ? text.length : placeBehind(value.slice(0, caret), text, lost);
  box.setSelectionRange(place, place);
}

/** More than a formatted field holds. Each character costs a layout of the text: a whole page would block the app. */
const MOST_PASTED = 50;

/**
 * As with `maxlength`, a full field takes no further character in the middle: it would push out the last one. Drops as
 * few characters before the caret as keep what stands around them. The length of `typed` is only the limit: some phone
 * keyboards report the whole word around the caret.
 */
function dropExcess(box: HTMLInputElement, layOut: (text: string) => string, typed: string): void {
  const caret = box.selectionStart ?? box.value.length;
  const behind = box.value.slice(caret);
  if (!behind) return;
  const entry = Math.max(0, caret - typed.length);
  let before = box.value.slice(0, Math.min(caret, entry + MOST_PASTED));
  const start = charactersOf(before.slice(0, entry));
  const end = charactersOf(behind);
  const hasRoom = () => {
    const text = charactersOf(layOut(before + behind));
    return text.startsWith(start) && text.endsWith(end) && text.length > start.length + end.length;
  };
  while (before.length > entry && !hasRoom()) before = before.slice(0, -1);
  if (before.length === caret) return;
  box.value = before + behind;
  box.setSelectionRange(before.length, before.length);
}

/** The caret's place in the formatted text, with as many letters and digits before it as in the typed one, less the lost ones. */
function placeBehind(before: string, text: string, lost: number): number {
  const characters = Math.max(0, countCharacters(before) - lost);
  const holds = (place: number) => countCharacters(text.slice(0, place)) === characters;
  if (holds(before.length)) return before.length;
  let place = 0;
  while (place < text.length && !holds(place)) place++;
  return place;
}

/** The letters and digits, which the user types; all other characters belong to the format. */
const charactersOf = (text: string): string => text.replace(/[^\p{L}\d]/gu, '');

export const countCharacters = (text: string): number => charactersOf(text).length;
