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
