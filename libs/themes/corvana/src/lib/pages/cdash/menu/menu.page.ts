/*
 * Builds the rows of the menu from two facts: whether there is a customer id, and what is known of
 * the user behind it. The id decides at once between the visitor's menu and the customer's. The
 * user record arrives later through userChanges and then adds or removes single rows, so the menu
 * can be shown before it is there. A change of id throws the held user away, and askAgain does the
 * same before it requests the user anew.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink, IonRouterLinkWithHref } from '@ionic/angular/ion-router-link';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AuthUserService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  bagCheckOutline,
  briefcaseOutline,
  cardOutline,
  chevronForward,
  flameOutline,
  heartOutline,
  helpCircleOutline,
  informationCircleOutline,
  locationOutline,
  lockClosedOutline,
  logOutOutline,
  personOutline,
  receiptOutline,
} from 'ionicons/icons';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { customerId, greetedName } from '../../../kit';

interface Row {
  name: string;
  icon: string;
  to: string;
  /** Whether the row leads out of the customer's pages, with no way back to them. */
  isExit?: boolean;
}

/**
 * Kept apart from the other rows because it is added only for a loaded user with is_staff or
 * is_superuser.
 */
const STAFF: Row = {
  name: 'Área de Funcionários',
  icon: briefcaseOutline,
  to: '/staff/dashboard',
};
const SIGN_OUT: Row = { name: 'Sair', icon: logOutOutline, to: '/auth/sign-out', isExit: true };

/** The menu of the customer's own pages. Visitors find buttons to sign up or sign in. */
@Component({
  selector: 'qov-cdash-root',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonRouterLink,
    IonRouterLinkWithHref,
    IonToolbar,
    RouterLink,
    WidgetNetworkComponent,
  ],
  templateUrl: './menu.page.html',
  styleUrl: './menu.page.css',
})
export class CdashRootPage {
  private readonly users = inject(AuthUserService);
  private readonly customer = customerId();
  protected readonly icons = { chevronForward };
  protected readonly isSignedIn = computed(() => this.customer() !== undefined);

  /** Undefined while the user is loading, null if loading has failed. */
  protected readonly user = linkedSignal<unknown, UserModel | null | undefined>({
    source: this.customer,
    // Runs again whenever the customer id changes, so the record of an earlier customer doesn't
    // linger. Between such changes the signal keeps what the constructor's subscription or
    // askAgain has set.
    computation: () => undefined,
  });
  protected readonly firstName = computed(() => greetedName(this.user()));

  protected readonly rows = computed(() => {
    // Without a customer id, a user that is still held counts for nothing, so a visitor doesn't
    // see the staff row.
    const user = this.isSignedIn() ? this.user() : undefined;
    const own: Row[] = [
      { name: 'Minha conta', icon: personOutline, to: '/cdash/account-info' },
      { name: 'Meus pedidos', icon: receiptOutline, to: '/cdash/my-orders' },
      { name: 'Meus endereços', icon: locationOutline, to: '/cdash/address-book' },
      { name: 'Meus cartões', icon: cardOutline, to: '/cdash/payment-book' },
      { name: 'Mudar senha', icon: lockClosedOutline, to: '/cdash/change-password' },
      { name: 'Meus Favoritos', icon: heartOutline, to: '/cdash/favorites' },
      { name: 'Já comprados', icon: bagCheckOutline, to: '/cdash/already-bought' },
    ];
    const everybodys: Row[] = [
      { name: 'Ajuda', icon: helpCircleOutline, to: '/ajuda' },
      { name: 'Meu Churrasco', icon: flameOutline, to: '/cdash/barbecue' },
      ...(user?.is_superuser || user?.is_staff ? [STAFF] : []),
      { name: 'Sobre', icon: informationCircleOutline, to: '/cdash/about' },
    ];
    // A visitor gets one group. A customer gets three, and signing out stands in the last one by
    // itself.
    if (!this.isSignedIn()) return [everybodys];
    // The row is found by its label, so a new wording has to be changed here as well. While the
    // user is undefined or null, the row stays: it goes only once a loaded user has empty_pass
    // set.
    return [own.filter(({ name }) => !(user?.empty_pass && name === 'Mudar senha')), everybodys, [SIGN_OUT]];
  });

  constructor() {
    this.users.userChanges.pipe(takeUntilDestroyed()).subscribe((user) => this.user.set(user));
  }

  protected askAgain(): void {
    // Back to "loading" first, so that an earlier null no longer reads as a failure while the new
    // request runs.
    this.user.set(undefined);
    // Needs a signed-in customer, as the id is taken to be there. The answer isn't used here: a
    // user reaches this page through userChanges.
    this.users.loadUser(this.customer()!);
  }
}
