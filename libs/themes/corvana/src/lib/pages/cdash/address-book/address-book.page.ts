/*
 * Requests the address records that belong to the customer and leaves their display to the
 * template. The list object holds the loaded addresses, and the refresh handler acts on that same
 * list, so both share one state.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { AddressModel } from '@qov/core/data';
import { BrPostalCodePipe } from '@qov/core/pipes';
import { chevronForward } from 'ionicons/icons';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadedComponent, MoreComponent, ownList, PullToRefreshComponent } from '../../../kit';

/** The customer's addresses, each leading to its form. */
@Component({
  selector: 'market-address-book',
  imports: [
    BrPostalCodePipe,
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
  templateUrl: './address-book.page.html',
  styleUrl: '../own-cards.css',
})
export class AddressBookPage {
  protected readonly icons = { chevronForward };
  /**
   * The query is given as a function of the user, not as a fixed filter, so the page needn't know
   * the customer when it is created.
   */
  protected readonly addresses = ownList(AddressModel, (user) => ({ filter: { user } }));
  /**
   * An arrow function keeps this bound to the page even when the template hands it to another
   * component as a value.
   */
  protected readonly onRefreshContent = () => this.addresses.refresh();
}
