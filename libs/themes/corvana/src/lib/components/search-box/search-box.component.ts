import { Component, type ElementRef, inject, model, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Platform } from '@ionic/angular/platform';
import { close, search } from 'ionicons/icons';

/** The search field. Projected content is placed beside it. */
@Component({
  selector: 'qov-search-box',
  imports: [IonButton, IonIcon],
  template: `
    <form role="search" (submit)="submit($event)">
      <div class="field">
        <ion-icon [icon]="icons.search" />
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
          <!-- Keeps the focus in the field, and so the keyboard open. -->
          <button type="button" aria-label="Limpar" (mousedown)="$event.preventDefault()" (click)="empty()">
            <ion-icon [icon]="icons.close" />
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
  /** A tap by the customer. `focused` also fires when a closed modal returns the focus. */
  readonly tapped = output();
  readonly focused = output();
  readonly submitted = output();
  readonly left = output();

  /** On Android the search keyboard lacks the word suggestions of the usual one. */
  protected readonly keyboard = inject(Platform).is('android') ? 'text' : 'search';

  protected readonly icons = { close, search };

  focus(): void {
    this.field().nativeElement.focus({ preventScroll: true });
  }

  protected submit(event: Event): void {
    event.preventDefault();
    // Closes the keyboard.
    this.field().nativeElement.blur();
    this.submitted.emit();
  }

  protected empty(): void {
    this.tapped.emit();
    this.text.set('');
    this.focus();
  }

  protected leave(): void {
    this.field().nativeElement.blur();
    this.text.set('');
    this.left.emit();
  }
}
