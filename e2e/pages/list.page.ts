import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BrevaneDataStore } from '@qov/core/services';
import { ProductModel } from '@qov/plugins/store';
import { LoadedComponent, MoreComponent, pagedList } from '@qov/themes/corvana/kit';

/** A list as every screen of the shop shows one, for tests only. */
@Component({
  selector: 'qov-list-page',
  imports: [IonContent, IonHeader, IonToolbar, LoadedComponent, MoreComponent],
  template: `
    <ion-header>
      <ion-toolbar><h1>Produtos</h1></ion-toolbar>
    </ion-header>
    <ion-content>
      <qov-loaded [of]="products" empty="Nenhum produto encontrado">
        <ng-template #bones>
          @for (bone of [1, 2, 3]; track bone) {
            <p class="card">…</p>
          }
        </ng-template>
        <ng-template #content>
          <ul>
            @for (product of products.value(); track product.id) {
              <li class="card">{{ product.name }}</li>
            }
          </ul>
          <qov-more [of]="products" />
        </ng-template>
      </qov-loaded>
    </ion-content>
  `,
  styles: `
    .card {
      margin: var(--qov-space-3) var(--qov-space-4);
      padding: var(--qov-space-5);
    }
  `,
})
export class ListPage {
  private readonly store = inject(BrevaneDataStore);

  protected readonly products = pagedList({
    read: (page) =>
      this.store.findAll(ProductModel, { fields: 'name', sort: 'name', page: { size: 20, number: page } }),
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }
}
