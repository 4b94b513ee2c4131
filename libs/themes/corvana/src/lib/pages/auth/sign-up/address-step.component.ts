/*
 * Draws the address fields and the checkbox for the terms as part of a form that it doesn't own.
 * The view provider hands the surrounding `FormGroupDirective` on to the template, so that
 * `formControlName` finds its control there. The class itself only supplies the link to the terms
 * and the state of their checkbox.
 */
import { Component, computed, inject } from '@angular/core';
import { ControlContainer, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { QOVConfig } from '@qov/core/services';
import { UiFieldMessageComponent } from '@qov/ui';
import { AddressFieldsComponent } from '../../../components/address-fields/address-fields.component';

/** The last step of a sign-up: the customer's address, and the terms of service. */
@Component({
  selector: 'qov-address-step',
  imports: [AddressFieldsComponent, IonCheckbox, ReactiveFormsModule, UiFieldMessageComponent],
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  template: `
    <h1>Para finalizar, cadastre o seu<br />endereço</h1>
    <qov-address-fields streetLabel="Endereço" />
    <div>
      <div class="terms">
        <ion-checkbox
          formControlName="tos"
          labelPlacement="end"
          aria-label="Li e aceito os Termos de Serviço"
        >
          Li e aceito os
        </ion-checkbox>
        <a target="_blank" rel="noopener" [href]="tosUrl()">Termos de Serviço</a>
      </div>
      @if (terms.invalid && terms.touched) {
        <ui-field-message>Aceite os Termos de Serviço para continuar</ui-field-message>
      }
    </div>
  `,
  styles: `
    :host {
      display: contents;
    }
    .terms {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      column-gap: 0.3em;
    }
    /* Makes the checkbox and the link high enough to tap. The negative margin keeps them in their place. */
    .terms > * {
      margin-block: -6px;
      padding-block: 10px;
    }
  `,
})
export class AddressStepComponent {
  private readonly container = inject(FormGroupDirective);

  private readonly settings = inject(QOVConfig).storeSettings;
  /**
   * Gives "#" as long as the settings have not arrived, and also when they hold no address.
   */
  protected readonly tosUrl = computed(() => this.settings()?.privacy_police_url || '#');

  /**
   * Looked up at each drawing, since the directive may not have received its form yet when this
   * class is constructed. The surrounding form must have a `tos` control: the template reads its
   * state without a check for null.
   */
  protected get terms() {
    return this.container.form.get('tos')!;
  }
}
