import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators, type ValidatorFn } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore, ValidatorToolsService } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { UiPasswordToggleComponent } from '@qov/ui';
import { catchError, type Observable } from 'rxjs';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { NewPasswordComponent } from '../../../components/new-password/new-password.component';
import {
  customerRecord,
  Dialogs,
  EnterLeadsOnDirective,
  Failures,
  formOwner,
  LoadedComponent,
  oneAtATime,
} from '../../../kit';

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/** Lets the customer change their password. Their other phones have to sign in again with the new one. */
@Component({
  selector: 'market-change-password',
  imports: [
    EnterLeadsOnDirective,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonRouterLink,
    LoadedComponent,
    NewPasswordComponent,
    ReactiveFormsModule,
    RouterLink,
    UiPasswordToggleComponent,
  ],
  templateUrl: './change-password.page.html',
})
export class ChangePasswordPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);

  protected readonly customer = customerRecord();
  protected readonly form = new FormGroup(
    {
      currentPassword: text(Validators.required),
      newPassword: text(Validators.required, Validators.minLength(6)),
      confirmPassword: text(Validators.required),
    },
    inject(ValidatorToolsService).mustMatchValidator('newPassword', 'confirmPassword'),
  );
  private readonly events = toSignal(this.form.events);
  protected readonly canSave = computed(() => {
    this.events();
    return this.form.valid;
  });

  constructor() {
    const owner = formOwner(this.customer);
    effect(() => {
      owner();
      // Another customer may sign in while the form is open, and must not find these passwords in it.
      untracked(() => this.form.reset());
    });
  }

  protected readonly save = oneAtATime(async () => {
    if (!this.form.valid) return;
    const { currentPassword, newPassword } = this.form.getRawValue();
    try {
      await this.dialogs.during('Alterando a senha', () => this.change(currentPassword, newPassword));
    } catch (failure) {
      // Only a refusal by the server means that the current password is wrong.
      const header = whyFailed(failure).isRefused ? 'Senha atual inválida' : undefined;
      return void this.failures.tell(failure, { header });
    }
    // The page may stay in memory after the customer has left, but the passwords must not.
    this.form.reset();
    void this.dialogs.tell('Senha alterada com sucesso', '');
  });

  private change(current: string, wanted: string): Observable<UserModel> {
    return this.send(current, wanted).pipe(
      // The new password is already valid if the answer to an earlier request was lost, so it is tried as the current
      // one.
      catchError((failure: unknown) => {
        if (!whyFailed(failure).isRefused) throw failure;
        return this.send(wanted, wanted).pipe(
          catchError((again: unknown) => {
            throw whyFailed(again).isRefused ? failure : again;
          }),
        );
      }),
    );
  }

  private send(password: string, newPass: string): Observable<UserModel> {
    const request = this.store.createRecord(UserModel, { id: this.customer.value().id, password });
    request.data = { newPass };
    return request.save(null, null, 'api/user/change_pass/');
  }
}
