/** Lays out what has just been typed into a box. The caret stays behind the character that it followed. */
export function layOutTyped(box: HTMLInputElement, layOut: (text: string) => string): void {
  const typed = box.value;
  const text = layOut(typed);
  if (text === typed) return;
  const caret = box.selectionStart ?? typed.length;
  box.value = text;
  const place = caret === typed.length ? text.length : placeBehind(typed.slice(0, caret), text);
  box.setSelectionRange(place, place);
}

/** Where the caret belongs in a text so that as many characters stand before it. */
function placeBehind(before: string, text: string): number {
  const characters = countCharacters(before);
  const holds = (place: number) => countCharacters(text.slice(0, place)) === characters;
  if (holds(before.length)) return before.length;
  let place = 0;
  while (place < text.length && !holds(place)) place++;
  return place;
}

/** Letters and digits are the user's; all else belongs to the layout. */
export const countCharacters = (text: string): number => text.replace(/[^\p{L}\d]/gu, '').length;
