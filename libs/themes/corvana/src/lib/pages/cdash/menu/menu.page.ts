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
import { addIcons } from 'ionicons';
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

const STAFF: Row = {
  name: 'Área de Funcionários',
  icon: 'briefcase-outline',
  to: '/staff/dashboard',
  isExit: true,
};
const SIGN_OUT: Row = { name: 'Sair', icon: 'log-out-outline', to: '/auth/sign-out', isExit: true };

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
  protected readonly isSignedIn = computed(() => this.customer() !== undefined);

  /** Undefined while the user is loading, null if loading has failed. */
  protected readonly user = linkedSignal<unknown, UserModel | null | undefined>({
    source: this.customer,
    computation: () => undefined,
  });
  protected readonly firstName = computed(() => greetedName(this.user()));

  protected readonly rows = computed(() => {
    const user = this.isSignedIn() ? this.user() : undefined;
    const own: Row[] = [
      { name: 'Minha conta', icon: 'person-outline', to: '/cdash/account-info' },
      { name: 'Meus pedidos', icon: 'receipt-outline', to: '/cdash/my-orders' },
      { name: 'Meus endereços', icon: 'location-outline', to: '/cdash/address-book' },
      { name: 'Meus cartões', icon: 'card-outline', to: '/cdash/payment-book' },
      { name: 'Mudar senha', icon: 'lock-closed-outline', to: '/cdash/change-password' },
      { name: 'Meus Favoritos', icon: 'heart-outline', to: '/cdash/favorites' },
      { name: 'Já comprados', icon: 'bag-check-outline', to: '/cdash/already-bought' },
    ];
    const everybodys: Row[] = [
      { name: 'Ajuda', icon: 'help-circle-outline', to: '/ajuda' },
      { name: 'Meu Churrasco', icon: 'flame-outline', to: '/cdash/barbecue' },
      ...(user?.is_superuser || user?.is_staff ? [STAFF] : []),
      { name: 'Sobre', icon: 'information-circle-outline', to: '/cdash/about' },
    ];
    if (!this.isSignedIn()) return [everybodys];
    return [own.filter(({ name }) => !(user?.empty_pass && name === 'Mudar senha')), everybodys, [SIGN_OUT]];
  });

  constructor() {
    addIcons({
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
    });
    this.users.userChanges.pipe(takeUntilDestroyed()).subscribe((user) => this.user.set(user));
  }

  protected askAgain(): void {
    this.user.set(undefined);
    this.users.loadUser(this.customer()!);
  }
}
