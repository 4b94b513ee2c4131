import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { eye, eyeOff } from 'ionicons/icons';

/** Lets people read what they type into the password field around it. */
@Component({
  selector: 'ui-password-toggle',
  imports: [IonIcon],
  host: { slot: 'end' },
  template: `
    <!-- A tap must not take the focus from the field, or the phone's keyboard would close. -->
    <button
      type="button"
      aria-label="Mostrar senha"
      [attr.aria-pressed]="isShown()"
      (mousedown)="$event.preventDefault()"
      (click)="toggle()"
    >
      <ion-icon [icon]="isShown() ? icons.eyeOff : icons.eye" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      color: var(--ion-color-primary);
      font-size: 24px;
    }
  `,
})
export class UiPasswordToggleComponent {
  private readonly field = inject(IonInput);

  protected readonly icons = { eye, eyeOff };
  protected readonly isShown = signal(false);

  constructor() {
    // By default Ionic clears a password when the user returns to the field and types.
    this.field.clearOnEdit = false;
  }

  protected toggle(): void {
    this.isShown.update((isShown) => !isShown);
    this.field.type = this.isShown() ? 'text' : 'password';
  }
}
