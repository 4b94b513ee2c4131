import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { UiFieldMessageComponent } from '@qov/ui';
import { SIGN_IN_ANEW } from '../../../kit';

/**
 * Says that the typed number or e-mail address belongs to an account, and links to the sign-in page. A customer who
 * is signed in with another account stays so until they have signed in there.
 */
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
    /* Makes the link high enough to tap. The negative margin keeps the text in its place. */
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
  /** The taxpayer number of the account, which the sign-in page fills in. */
  readonly number = input<string>();

  protected readonly state = computed(() => ({ ...SIGN_IN_ANEW, username: this.number() }));
}
