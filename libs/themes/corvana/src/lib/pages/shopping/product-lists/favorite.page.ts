/*
 * Shows customers their favorites, with a pull to reload them, and shows visitors a text that asks
 * them to sign in. For visitors the inherited filter is undefined, so nothing is requested, and
 * the refresher is disabled as well.
 */
import { Component } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { PersonalList } from './personal-list';
import { ProductDisplayComponent } from './product-display.component';

/** The products that the customer has marked with a heart. */
@Component({
  selector: 'qov-market-favorite',
  imports: [IonRefresher, IonRefresherContent, ProductDisplayComponent],
  template: `
    <qov-product-display
      heading="Favoritos"
      emptyText="Você não tem nenhum favorito. Adicione novos favoritos pela loja"
      [signInText]="isVisitor() ? 'Ops. Você precisa estar logado para ver seus favoritos' : undefined"
      [of]="list"
    >
      <ion-refresher slot="fixed" [disabled]="isVisitor()" (ionRefresh)="refresh($event.target)">
        <ion-refresher-content />
      </ion-refresher>
    </qov-product-display>
  `,
})
export class FavoritePage extends PersonalList {
  protected override readonly url = '/api/store/product/favorites/';
  /**
   * The base class then passes null as the minimum, so favorites with low stock stay listed.
   */
  protected override readonly ignoreMinStock = true;

  protected async refresh(indicator: HTMLIonRefresherElement): Promise<void> {
    await this.list.products.refresh();
    // Comes after the reload, so that the indicator shows until then.
    await indicator.complete();
  }
}
