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

/** Asks whose account it is: for the names and the number of a person or a company, and how the shop reaches them. */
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
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class HolderFieldsComponent implements OnInit {
  protected readonly container = inject(FormGroupDirective);
  private readonly view = inject(ChangeDetectorRef);
  private readonly end = inject(DestroyRef);

  readonly kind = input.required<AccountKind>();
  /** Where the customer was going when they had to sign up. */
  readonly redirect = input<string>();
  /** For a number that decides the kind: fields that come and go above it would move it while it is typed. */
  readonly startsWithNumber = input(false, { transform: booleanAttribute });

  private readonly settings = inject(QOVConfig).storeSettings;
  protected readonly numberLabel = computed(() => {
    const settings = this.settings();
    return !settings || settings.company_registration ? 'CPF ou CNPJ' : 'CPF';
  });

  ngOnInit(): void {
    // The server tells late whether a number is taken.
    this.container.form.events.pipe(takeUntilDestroyed(this.end)).subscribe(() => this.view.markForCheck());
  }
}
