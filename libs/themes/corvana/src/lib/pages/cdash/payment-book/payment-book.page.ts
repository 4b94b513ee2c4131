/*
 * Lists the customer's saved cards and works out two facts about them from elsewhere. The store
 * settings tell whether a card can be added, and the payment methods tell whether a card has to
 * name its own. These load independently of the cards, so the list doesn't wait for them.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { CreditCardModel, PaymentMethodModel } from '@qov/plugins/store';
import { chevronForward } from 'ionicons/icons';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadedComponent, MoreComponent, ownList, PullToRefreshComponent } from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';

/** The customer's saved cards, each with a link to its form. */
@Component({
  selector: 'market-payment-book',
  imports: [
    HeaderA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonRouterLink,
    LoadedComponent,
    MoreComponent,
    PullToRefreshComponent,
    RouterLink,
  ],
  templateUrl: './payment-book.page.html',
  styleUrls: ['../own-cards.css', './payment-book.page.css'],
})
export class PaymentBookPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly settings = inject(QOVConfig).storeSettings;
  /**
   * Taken off its service and called without it, so the function must not rely on "this" being the
   * service.
   */
  protected readonly pictureOf = inject(PaymentBookService).pictureOf;

  protected readonly icons = { chevronForward };
  /**
   * Cards for one-time use are left out by the filter.
   */
  protected readonly cards = ownList(CreditCardModel, (user) => ({
    include: CreditCardModel.include,
    filter: { one_time_use: 0, user__id: user },
  }));
  /** Whether a card can be added: a gateway must charge it. Undefined until the settings are loaded. */
  protected readonly takesCards = computed(() => {
    const settings = this.settings();
    return settings && Boolean(settings.default_gateway);
  });
  /**
   * Has no parameters, so it is read once for each instance of the page. A refresh by the customer
   * reads the cards again, but not this.
   */
  private readonly methods = rxResource({ stream: () => this.store.findAll(PaymentMethodModel) });
  /** Whether several payment methods charge cards. Only then does each card name its own. */
  protected readonly hasManyWays = computed(
    () =>
      this.methods.hasValue() &&
      this.methods
        .value()
        .getModels()
        .filter(({ payment_type }) => payment_type === 'card').length > 1,
  );
  protected readonly onRefreshContent = () => this.cards.refresh();
}
