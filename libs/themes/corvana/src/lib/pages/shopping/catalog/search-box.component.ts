/*
 * Shows a search field and reports what the customer does with it, without searching itself. The
 * parent can bind `text` both ways: typing writes into it, and a new value from outside appears in
 * the field. Submitting closes the keyboard and keeps the text, while leaving also clears it.
 */
import { Component, type ElementRef, inject, model, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Platform } from '@ionic/angular/platform';
import { addIcons } from 'ionicons';
import { close, search } from 'ionicons/icons';

/** Where customers type what they look for. What goes inside stands beside it. */
@Component({
  selector: 'qov-search-box',
  imports: [IonButton, IonIcon],
  template: `
    <form role="search" (submit)="submit($event)">
      <div class="field">
        <ion-icon name="search" aria-hidden="true" />
        <input
          #field
          type="search"
          placeholder="Buscar"
          aria-label="Buscar"
          autocomplete="off"
          enterkeyhint="search"
          [attr.inputmode]="keyboard"
          [value]="text()"
          (input)="text.set(field.value)"
          (mousedown)="tapped.emit()"
          (focus)="focused.emit()"
        />
        @if (text()) {
          <!-- The keyboard stays open. -->
          <button type="button" aria-label="Limpar" (mousedown)="$event.preventDefault()" (click)="empty()">
            <ion-icon name="close" aria-hidden="true" />
          </button>
        }
      </div>
      <ion-button class="leave" fill="clear" (mousedown)="$event.preventDefault()" (click)="leave()">
        Fechar
      </ion-button>
    </form>
    <ng-content />
  `,
  styleUrl: './search-box.component.css',
})
export class SearchBoxComponent {
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  readonly text = model('');
  /** The customer's own finger, unlike a focus that comes back from a closed window. */
  readonly tapped = output();
  readonly focused = output();
  readonly submitted = output();
  readonly left = output();

  /** On Android the search keyboard lacks the word suggestions of the usual one. */
  protected readonly keyboard = inject(Platform).is('android') ? 'text' : 'search';

  constructor() {
    addIcons({ close, search });
  }

  focus(): void {
    // Without preventScroll, the browser may scroll the page to bring the field into view.
    this.field().nativeElement.focus({ preventScroll: true });
  }

  protected submit(event: Event): void {
    // The browser would otherwise send the form itself and load the page anew.
    event.preventDefault();
    // Closes the keyboard.
    this.field().nativeElement.blur();
    this.submitted.emit();
  }

  protected empty(): void {
    // This tap lands on the button beside the input, so the input's own mousedown handler doesn't
    // report it.
    this.tapped.emit();
    this.text.set('');
    this.focus();
  }

  protected leave(): void {
    this.field().nativeElement.blur();
    // Emptied before `left` is emitted, so that a parent reacting to it already reads an empty
    // text.
    this.text.set('');
    this.left.emit();
  }
}
