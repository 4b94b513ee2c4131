import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Lets people write "5,5" whatever language their browser speaks: in an English one Chrome drops the comma from
 * number boxes without a word, and makes 55 of it.
 */
@Directive({ selector: '[qovDecimalComma]', host: { '(beforeinput)': 'take($event)' } })
export class DecimalCommaDirective {
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected take(event: InputEvent): void {
    const text = event.data ?? '';
    if (this.box.type !== 'number' || !event.cancelable || !text.includes(',')) return;
    event.preventDefault();
    for (const letter of text) if (!this.insert(letter) && letter === ',') this.insert('.');
  }

  /** Answers whether the box has taken it. There is no other way to write at the caret of a number box. */
  private insert(letter: string): boolean {
    let isTaken = false;
    const note = () => (isTaken = true);
    this.box.addEventListener('input', note);
    document.execCommand('insertText', false, letter);
    this.box.removeEventListener('input', note);
    return isTaken;
  }
}
