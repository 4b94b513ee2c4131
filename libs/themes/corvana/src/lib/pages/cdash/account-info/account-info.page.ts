/*
 * Displays the customer's record and asks the server for it again when the page is visited. The
 * visits signal triggers an effect that gives the loaded record to OwnAccount, which copies the
 * answer into that same record and publishes it to the app. The page itself changes nothing and
 * only offers the template its icons and formatting functions.
 */
import { Component, effect, inject, untracked } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BrTaxvatPipe } from '@qov/core/pipes';
import {
  callOutline,
  cardOutline,
  giftOutline,
  heartOutline,
  mailOutline,
  maleFemaleOutline,
  personOutline,
} from 'ionicons/icons';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { customerRecord, LoadedComponent, pageVisits } from '../../../kit';
import { dayAsTyped, genderOf, isPerson, maritalStatusOf } from '../../../services/account-facts';
import { OwnAccount } from './own-account.service';

/** Shows the customer's personal data. */
@Component({
  selector: 'market-account-info',
  imports: [
    BrTaxvatPipe,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonRouterLink,
    LoadedComponent,
    RouterLink,
  ],
  templateUrl: './account-info.page.html',
  styles: `
    .panel {
      gap: var(--qov-space-4);
      overflow-wrap: break-word;
    }
    /* A long name gets a line to itself. */
    header > .fact {
      min-width: 60%;
    }
    ion-button {
      margin-inline-start: auto;
    }
    .number {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: var(--qov-space-3);
    }
  `,
})
export class AccountInfoPage {
  protected readonly icons = {
    callOutline,
    cardOutline,
    giftOutline,
    heartOutline,
    mailOutline,
    maleFemaleOutline,
    personOutline,
  };
  protected readonly customer = customerRecord();

  /**
   * A template can reach only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly isPerson = isPerson;
  protected readonly dayAsTyped = dayAsTyped;
  protected readonly genderOf = genderOf;
  protected readonly maritalStatusOf = maritalStatusOf;

  constructor() {
    // Injection works while the constructor runs but not inside the effect's callback, so the
    // service is fetched out here.
    const account = inject(OwnAccount);
    const visits = pageVisits();
    effect(() => {
      // The only signal this effect follows. A finished look-up publishes the customer again, so
      // following the customer as well could start a new look-up after each answer.
      visits();
      // The customer may have changed the data on another phone.
      untracked(() => {
        // If the record isn't there yet, this visit asks for nothing, and its later arrival
        // doesn't run the effect again.
        if (this.customer.hasValue()) account.catchUp(this.customer.value());
      });
    });
  }
}
