import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { UiFieldMessageComponent } from '@qov/ui';
import { SIGN_IN_ANEW } from '../../../kit';

/** Says that what was typed belongs to an account, and leads to its sign-in. Until then whoever is signed in stays so. */
@Component({
  selector: 'qov-account-exists',
  imports: [RouterLink, UiFieldMessageComponent],
  template: `
    <ui-field-message>
      <a routerLink="/auth/sign-in" [queryParams]="{ redirect: redirect() }" [state]="state()">
        {{ reason() }}, clique aqui e faça login
      </a>
    </ui-field-message>
  `,
  styles: `
    /* As high as a thumb, though it stands no further from its neighbours. */
    a {
      margin-block: -10px;
      padding-block: 10px;
      color: inherit;
    }
  `,
})
export class AccountExistsComponent {
  readonly reason = input.required<string>();
  /** Where the customer was going when they had to sign up. */
  readonly redirect = input<string>();
  /** The taxpayer number of the account, for the sign-in to begin with. */
  readonly number = input<string>();

  protected readonly state = computed(() => ({ ...SIGN_IN_ANEW, username: this.number() }));
}
