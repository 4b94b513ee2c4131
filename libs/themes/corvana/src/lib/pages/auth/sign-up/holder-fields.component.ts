import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectorRef,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ControlContainer, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { QOVConfig } from '@qov/core/services';
import { UiMaskDirective, UiTaxvatInputComponent } from '@qov/ui';
import { PersonalFieldsComponent } from '../../../components/personal-fields/personal-fields.component';
import { AccountExistsComponent } from './account-exists.component';
import type { AccountKind } from './sign-up-form';

/** Asks for the holder of the account: names, taxpayer number and phone number of a person or a company. */
@Component({
  selector: 'qov-holder-fields',
  imports: [
    AccountExistsComponent,
    IonInput,
    NgTemplateOutlet,
    PersonalFieldsComponent,
    ReactiveFormsModule,
    UiMaskDirective,
    UiTaxvatInputComponent,
  ],
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  templateUrl: './holder-fields.component.html',
  styles: ':host { display: contents; }',
})
export class HolderFieldsComponent implements OnInit {
  protected readonly container = inject(FormGroupDirective);
  private readonly view = inject(ChangeDetectorRef);
  private readonly end = inject(DestroyRef);

  readonly kind = input.required<AccountKind>();
  /** Where the customer was going when they had to sign up. */
  readonly redirect = input<string>();
  /** Whether the taxpayer number comes first: fields above it would change with the kind of account and move it. */
  readonly startsWithNumber = input(false, { transform: booleanAttribute });

  private readonly settings = inject(QOVConfig).storeSettings;
  protected readonly numberLabel = computed(() => {
    const settings = this.settings();
    return !settings || settings.company_registration ? 'CPF ou CNPJ' : 'CPF';
  });

  ngOnInit(): void {
    // The check for a taken number ends later, with an answer from the server, and marks no view for redrawing.
    this.container.form.events.pipe(takeUntilDestroyed(this.end)).subscribe(() => this.view.markForCheck());
  }
}
