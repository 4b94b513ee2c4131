import { Component, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { openFilters } from '../../components/filters-modal/filters-modal.component';
import { Dialogs } from '../../kit';

/** A page that only holds a router outlet. This app doesn't use it. */
@Component({
  selector: 'qov-shopping',
  imports: [IonRouterOutlet],
  template: '<ion-router-outlet />',
})
export class ShoppingPage {
  private readonly dialogs = inject(Dialogs);

  async openCatalogFiltersModal(): Promise<void> {
    await openFilters(this.dialogs);
  }
}
