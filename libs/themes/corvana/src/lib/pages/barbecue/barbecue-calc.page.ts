/*
 * Works out what to buy for a barbecue from the guest numbers in the URL alone, sharing no state
 * with the page that asks for them. `count` turns each segment into a number, `shoppingList` turns
 * the numbers into lines whose quantities are already formatted, and the template draws a row for
 * each line. The inputs are signals, so a changed segment recalculates the list. A tapped row
 * hands its search text to the catalog as the query parameter `q`.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { chevronForward } from 'ionicons/icons';
import { HeaderA1Component } from '../../components/header-a1/header-a1.component';
import { shoppingList } from './shopping-list';

/** The number in a segment of the URL. Any other text counts as 0, since a link can have anything there. */
const count = (segment: string) => (/^\d{1,4}$/.test(segment) ? Number(segment) : 0);

/** The shopping list for a barbecue. Each line links to a search for the product. */
@Component({
  selector: 'market-barbecue-calc',
  imports: [HeaderA1Component, IonButton, IonContent, IonHeader, IonIcon, IonRouterLink, RouterLink],
  template: `
    <ion-header><qov-header-a1 back="/cdash/barbecue" logo_title="Meu Churrasco" /></ion-header>

    <ion-content>
      <div class="page">
        <ul class="card rows">
          @for (ingredient of ingredientsList(); track ingredient.label) {
            <li>
              <a class="row" routerLink="/shopping/catalog" [queryParams]="{ q: ingredient.search }">
                <img
                  [src]="'/assets/corvana/images/bbq/' + ingredient.icon + '.svg'"
                  alt=""
                  width="40"
                  height="40"
                />
                <span>
                  {{ ingredient.label }} <b>{{ ingredient.quantity }}</b>
                </span>
                <ion-icon [icon]="icons.chevronForward" />
              </a>
            </li>
          }
        </ul>
        <ion-button fill="outline" routerLink="/cdash/barbecue" routerDirection="back">
          Calcular Novamente
        </ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    li:nth-child(even) {
      background: var(--ion-color-light-tint);
    }
    img {
      flex: none;
    }
    span {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: var(--qov-space-3);
      min-width: 0;
      overflow-wrap: anywhere;
    }
    b {
      margin-inline-start: auto;
    }
    .rows .row > ion-icon {
      margin: 0;
    }
    /* Large print needs the room. */
    @container app (width < 20rem) {
      img {
        display: none;
      }
    }
  `,
})
export class BarbecueCalcPage {
  /** The URL's segments: men, women, children and beer drinkers. */
  readonly m = input.required<string>();
  readonly f = input.required<string>();
  readonly c = input.required<string>();
  /**
   * Counted apart from the adults and not checked against them: with 0, 0, 0 and 1 the list still
   * asks for 4 beers and 2 Kg of ice.
   */
  readonly b = input.required<string>();

  protected readonly icons = { chevronForward };
  /**
   * Computed on the first read by the template, when the required inputs are bound; reading them
   * in the constructor would throw. The segments 2, 2, 1 and 3 give 1.70 Kg of meat, while "-1",
   * "abc" or "12345" count as 0, so no quantity turns negative.
   */
  protected readonly ingredientsList = computed(() =>
    shoppingList({
      men: count(this.m()),
      women: count(this.f()),
      children: count(this.c()),
      beerDrinkers: count(this.b()),
    }),
  );
}
