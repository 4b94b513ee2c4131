/*
 * Shows one masked input that is checked as a CPF or a CNPJ, depending on the length of its text.
 * On init it announces the type "cpf" and subscribes to the control's events. A value change first
 * picks the type and its validator, and then the messages are worked out from the control's new
 * state. The type is kept between events so that typeChange fires again only on a switch.
 */
import {
  booleanAttribute,
  Component,
  DestroyRef,
  inject,
  input,
  output,
  signal,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ReactiveFormsModule,
  Validators,
  ValueChangeEvent,
  type AbstractControl,
  type FormGroup,
} from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { QOVValidators } from '@qov/core/data';
import { UiFieldMessageComponent } from './field-message.component';
import { UiMaskDirective } from './mask.directive';
import { useRule } from './use-rule';

/** The length of a CPF with its punctuation. Longer texts are checked as a CNPJ. */
const CPF_LENGTH = 14;

/**
 * Both rules must stay constants. A function composed anew for each event would never equal the
 * control's validator, and with an async validator present useRule would emit another value event
 * each time, without end.
 */
const cpf = Validators.compose([Validators.required, QOVValidators.cpf()])!;
const cnpj = Validators.compose([Validators.required, QOVValidators.cnpj()])!;

/** A field for a CPF, or for a CNPJ once more digits are typed. */
@Component({
  selector: 'ui-taxvat-input',
  imports: [IonInput, ReactiveFormsModule, UiFieldMessageComponent, UiMaskDirective],
  template: `
    @if (controlName(); as name) {
      <ng-container [formGroup]="group()">
        <ion-input
          fill="outline"
          inputmode="numeric"
          enterkeyhint="next"
          [autocomplete]="autocomplete()"
          [labelPlacement]="label() ? 'floating' : 'start'"
          [attr.aria-label]="label() ? null : placeholder() || null"
          [color]="itemColor()"
          [formControlName]="name"
          [mask]="hideCpf() ? '000.000.000-00' : 'CPF_CNPJ'"
          [placeholder]="placeholder()"
        >
          @if (label(); as label) {
            <span slot="label" [class.required]="required()">{{ label }}</span>
          }
        </ion-input>
      </ng-container>
      @for (message of messages(); track $index) {
        <ui-field-message>{{ message }}</ui-field-message>
      }
    }
  `,
  styles: ':host { display: block; }',
})
export class UiTaxvatInputComponent implements OnInit {
  private readonly destroyRef = inject(DestroyRef);

  readonly group = input.required<FormGroup>();
  readonly controlName = input('');
  readonly placeholder = input('');
  readonly label = input<string>();
  /** Whether the label is marked as that of a required field. It changes no validation. */
  readonly required = input(false, { transform: booleanAttribute });
  readonly itemColor = input<string>();
  /** "username" where the number is the user name of an account. */
  readonly autocomplete = input<'username' | 'off'>('off');
  /** Accepts only a CPF, never a CNPJ, despite the input's name. */
  readonly hideCpf = input(false, { transform: booleanAttribute });

  readonly typeChange = output<'cpf' | 'cnpj'>();

  protected readonly messages = signal<string[]>([]);
  private type: 'cpf' | 'cnpj' = 'cpf';

  ngOnInit(): void {
    this.typeChange.emit(this.type);
    const control = this.controlName() && this.group().get(this.controlName());
    if (!control) return;
    control.events.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((event) => {
      // The rule has to be settled first, because the messages are read from the errors it leaves
      // on the control.
      if (event instanceof ValueChangeEvent) this.checkAsTyped(control);
      this.messages.set(this.messagesOf(control));
    });
    // Covers a control that is already dirty or touched when the field appears, before any event.
    this.messages.set(this.messagesOf(control));
  }

  private checkAsTyped(control: AbstractControl): void {
    // Counts the punctuation that the mask adds: "529.982.247-25" has 14 characters and stays a
    // CPF, while "52.998.224/7251" has 15 and becomes a CNPJ. A null value counts as empty, hence
    // as a CPF.
    const long = !this.hideCpf() && String(control.value ?? '').length > CPF_LENGTH;
    const type = long ? 'cnpj' : 'cpf';
    // The new type is stored before listeners hear of it, and they hear of it before the control
    // gets its new rule.
    if (type !== this.type) this.typeChange.emit((this.type = type));
    useRule(control, long ? cnpj : cpf);
  }

  private messagesOf(control: AbstractControl): string[] {
    // A control whose async check is pending is not invalid, so it shows no message meanwhile.
    if (!control.invalid || (control.pristine && control.untouched)) return [];
    // A wrong number waits for touched, so nobody is corrected while first typing; the required
    // message also appears when the control is merely dirty. Other errors, such as one from an
    // async validator, yield no text here.
    const wrong = (error: string) => control.touched && control.hasError(error);
    return [
      ...(control.hasError('required') ? [`Preencher o CPF${this.hideCpf() ? '' : ' ou CNPJ'}`] : []),
      ...(wrong('invalidCPF') ? ['CPF inválido'] : []),
      ...(wrong('invalidCNPJ') ? ['CNPJ inválido'] : []),
    ];
  }
}
