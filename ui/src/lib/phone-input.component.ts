/*
 * Shows a masked input bound to a control of the parent's form group and reports whether the
 * number is missing or wrong. On init it announces its type, looks up the control, puts in the
 * initial value and then listens to the control's events. Value changes go through useRule, which
 * puts the cellphone rule in place of the control's own validators, and the two signals drive the
 * messages.
 */
import { Component, DestroyRef, inject, input, output, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule, Validators, ValueChangeEvent, type FormGroup } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { QOVValidators } from '@qov/core/data';
import { callOutline, createOutline } from 'ionicons/icons';
import { UiFieldMessageComponent } from './field-message.component';
import { UiMaskDirective } from './mask.directive';
import { useRule } from './use-rule';

/**
 * Built once, because useRule compares validators by identity. It brings its own required check,
 * since useRule replaces the validators that the form gave the control.
 */
const cellphone = Validators.compose([Validators.required, QOVValidators.cellphone()])!;

/** A field for a phone number with its area code. This app doesn't use it. */
@Component({
  selector: 'ui-phone-input',
  imports: [IonIcon, IonInput, ReactiveFormsModule, UiFieldMessageComponent, UiMaskDirective],
  template: `
    @if (controlName(); as name) {
      <ng-container [formGroup]="group()">
        <ion-input
          fill="outline"
          inputmode="numeric"
          mask="(00) 0000-0000||(00) 00000-0000"
          [attr.aria-label]="placeholder()"
          [formControlName]="name"
          [placeholder]="placeholder()"
        >
          <ion-icon slot="start" [icon]="icons.callOutline" />
          <ion-icon slot="end" [icon]="icons.createOutline" />
        </ion-input>
      </ng-container>
      @if (missing()) {
        <ui-field-message>Preencher o Celular</ui-field-message>
      }
      @if (wrong()) {
        <ui-field-message>Celular inválido</ui-field-message>
      }
    }
  `,
  styles: ':host { display: block; }',
})
export class UiPhoneInputComponent implements OnInit {
  private readonly destroyRef = inject(DestroyRef);

  readonly group = input.required<FormGroup>();
  readonly controlName = input('');
  readonly placeholder = input('Celular obrigatório');
  /** The initial value. */
  readonly phone = input('');

  readonly typeChange = output<'cellphone'>();

  protected readonly icons = { callOutline, createOutline };
  /** Whether to say that the field must be filled: true until it has held its first character. */
  protected readonly missing = signal(true);
  protected readonly wrong = signal(false);

  ngOnInit(): void {
    this.typeChange.emit('cellphone');
    const control = this.controlName() && this.group().get(this.controlName());
    if (!control) return;
    // Done before subscribing, so this value does not pass through useRule: the control keeps the
    // validators it came with until its next value change.
    if (this.phone()) control.setValue(this.phone());
    if (control.value) this.missing.set(false);
    control.events.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((event) => {
      if (event instanceof ValueChangeEvent) {
        useRule(control, cellphone);
        // Nothing sets this back to true. A field emptied later counts as wrong instead, because
        // required is part of the rule.
        if (control.value) this.missing.set(false);
      }
      // Comes after useRule, which has rechecked the control by then, and also runs for touch and
      // status events.
      this.wrong.set(control.invalid && (control.dirty || control.touched));
    });
  }
}
