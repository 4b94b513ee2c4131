/*
 * Offers the user the kinds of work that their groups allow and opens the chosen one under a
 * loading message. The list is derived from two signals, the user and the store's settings, and
 * stays empty until both are there. Apart from that, the constructor starts a check that fills in
 * the short version number and then warns when the app is older than the store asks for. The page
 * doesn't wait for this check.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { AuthUserService, isOlderVersion, QOVConfig, UPDATE_SCREEN } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { arrowBack, logOutOutline } from 'ionicons/icons';
import { race, switchMap, timer } from 'rxjs';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { WidgetSpeedometerComponent } from '../../../components/widget-speedometer/widget-speedometer.component';
import { isInGroup, type StaffGroup } from '../../../guards/staff-access';
import { Dialogs, greetedName, oneAtATime } from '../../../kit';

/** A kind of work, done by the members of one group. */
interface Mode {
  label: string;
  picture: string;
  link: string;
  /**
   * Decides, through `isInGroup`, who gets to see the entry.
   */
  group: StaffGroup;
}

/**
 * `modes` keeps this order. The links have to match the paths in `STAFF_ROUTES`, where each of
 * these areas has a guard of its own: leaving an entry out of the list only hides it.
 */
const MODES: Mode[] = [
  {
    label: 'Separador',
    picture: 'shopping-cart',
    link: '/staff/collector/order-list',
    group: 'collector_groups',
  },
  { label: 'Empacotador', picture: 'boxes', link: '/staff/packing/packing-list', group: 'packing_groups' },
  {
    label: 'Entregador',
    picture: 'delivery-truck',
    link: '/staff/delivery/delivery-list',
    group: 'delivery_groups',
  },
  { label: 'Retirada', picture: 'paper-bag', link: '/staff/pickup/pickup-list', group: 'pickup_groups' },
];

/**
 * Longest time that `goToLink` waits for a navigation.
 */
const MAX_LOADING_MS = 4000;

/** The start page of the staff, with the kinds of work that the user may do. */
@Component({
  selector: 'qov-staff-dash',
  imports: [
    CoreSharedLogoLinkDirective,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonRouterLink,
    IonToolbar,
    RouterLink,
    WidgetNetworkComponent,
    WidgetSpeedometerComponent,
  ],
  templateUrl: './staff-dash.page.html',
  styleUrl: './staff-dash.page.css',
})
export class StaffDashPage {
  private readonly config = inject(QOVConfig);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly fullVersion = inject(ENVIRONMENT).version;
  private readonly showUpdate = inject(UPDATE_SCREEN);

  /**
   * Undefined until the first user arrives, which `modes` and `showBackBtn` both allow for.
   */
  private readonly user = toSignal(inject(AuthUserService).userChanges);
  private readonly settings = this.config.storeSettings;
  protected readonly icons = { arrowBack, logOutOutline };
  protected readonly firstName = computed(() => greetedName(this.user()));
  /** Follows the user: after a new sign-in, a colleague may get the same page. */
  protected readonly modes = computed(() => {
    const [user, settings] = [this.user(), this.settings()];
    if (!user || !settings) return [];
    const packsHere = settings.packing_location === 'app';
    // A superuser gets all four entries, whatever the settings say. For others the place of
    // packing matters too: a member of the collector and packing groups sees "Separador" and
    // "Empacotador" when `packing_location` is "app", but only "Separador" when it is anything
    // else.
    return MODES.filter(
      ({ group }) =>
        user.is_superuser || (isInGroup(user, group, settings) && (group !== 'packing_groups' || packsHere)),
    );
  });
  /**
   * Empty until `prepare` has the settings.
   */
  protected readonly version = signal('');
  /** Only for superusers: the button leads back to the shop, from which they have come. */
  protected readonly showBackBtn = computed(() => Boolean(this.settings() && this.user()?.is_superuser));

  /**
   * The first of the two timers to give a value ends the wait. A navigation of 600 ms ends it
   * after about 700 ms. One of 6 seconds is no longer waited for after 4 seconds, though it still
   * goes on, because a promise can't be cancelled.
   */
  protected readonly goToLink = oneAtATime((link: string) =>
    this.dialogs.during('Carregando', () =>
      race(
        // Leaves time to draw the message before the page keeps the phone busy.
        timer(100).pipe(switchMap(() => this.navigation.navigateForward(link))),
        timer(MAX_LOADING_MS),
      ),
    ),
  );

  constructor() {
    void this.prepare();
  }

  private async prepare(): Promise<void> {
    const settings = await this.config.getCoreConfig('store_manager_config');
    // Keeps what stands before the first hyphen: "3.2.1-45" gives "3.2.1", and a version without a
    // hyphen stays whole. It is set before the warning is awaited, so the number is there while
    // the message is open.
    this.version.set(this.fullVersion.split('-')[0]!);
    // Compares the full version, not the shortened one.
    if (isOlderVersion(this.fullVersion, settings.staff_app_version)) await this.oldAppMessage();
  }

  private async oldAppMessage(): Promise<void> {
    await this.showUpdate({
      header: 'Atenção',
      message:
        'Seu aplicativo está desatualizado! Uma ou mais funcionalidades podem não operar corretamente. ' +
        'Procure o gerente do eCommerce ou responsável para atualizar.',
      button: 'OK',
    });
  }

  /**
   * Tells the part after the hyphen too, which `version` leaves out.
   */
  protected async showFullVersion(): Promise<void> {
    await this.dialogs.tell('Sobre o Aplicativo', `versão ${this.fullVersion}`);
  }
}
