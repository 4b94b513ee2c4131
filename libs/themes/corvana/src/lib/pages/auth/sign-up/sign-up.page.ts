import { Component, DestroyRef, effect, inject, input, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { Admission } from '@qov/core/auth';
import { AuthUserService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { isIncomplete } from '../../../guards/onboarding.guard';
import { pageVisits } from '../../../kit';
import { ProfileCompletionComponent } from './profile-completion.component';
import { RegistrationComponent } from './registration.component';

/** Gives visitors an account, and asks customers who are signed in for what theirs lacks. */
@Component({
  selector: 'qov-market-sign-up',
  imports: [IonContent, LoadingPageComponent, ProfileCompletionComponent, RegistrationComponent],
  template: `
    @for (start of starts(); track start) {
      @if (start.user; as user) {
        <qov-profile-completion [user]="user" [redirect]="redirect()" />
      } @else {
        <qov-registration [redirect]="redirect()" />
      }
    } @empty {
      <ion-content class="white"><qov-loading-page [loading]="true" /></ion-content>
    }
  `,
})
export class SignUpPage {
  private readonly users = inject(AuthUserService);
  private readonly admission = inject(Admission);
  private readonly end = inject(DestroyRef);

  /** Where the customer was going when they had to sign up. */
  readonly redirect = input<string>();

  /**
   * Holds one entry, and a new one makes the template build an empty form: only another customer gets that. Empty until
   * the user is loaded.
   */
  protected readonly starts = signal<{ user: UserModel | null }[]>([]);

  constructor() {
    const visits = pageVisits();
    effect(() => {
      visits();
      untracked(() => this.start());
    });
  }

  private start(): void {
    this.users.settledUser.pipe(takeUntilDestroyed(this.end)).subscribe((user) => {
      // A customer with a complete account gets here by "back" after the sign-in, or by a reload after the last step.
      if (user && !isIncomplete(user)) void this.admission.leadOn(this.redirect());
      else this.starts.update((starts) => (isOf(user, starts[0]?.user) ? starts : [{ user }]));
    });
  }
}

const isOf = (user: UserModel | null, former?: UserModel | null) =>
  former !== undefined && former?.id === user?.id;
