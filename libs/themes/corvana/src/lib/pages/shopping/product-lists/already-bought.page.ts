/*
 * Shows the products that the customer has bought, using `list` and `isVisitor()` from
 * PersonalList and adding the address, the filter name and the texts.
 */
import { Component } from '@angular/core';
import { PersonalList } from './personal-list';
import { ProductDisplayComponent } from './product-display.component';

/** The products that the customer has bought in the chosen store. */
@Component({
  selector: 'qov-market-already-bought',
  imports: [ProductDisplayComponent],
  template: `
    <qov-product-display
      heading="Já comprei"
      emptyText="Você ainda não realizou nenhuma compra nessa loja"
      [signInText]="isVisitor() ? 'Entre na sua conta para ver os produtos que você já comprou' : undefined"
      [of]="list"
    />
  `,
})
export class AlreadyBoughtPage extends PersonalList {
  /**
   * Assigned after the constructor of PersonalList has run, so the base class can't read it during
   * construction.
   */
  protected override readonly url = '/api/store/product/user_bought';
  protected override readonly warehouseFilter = 'bought_products__warehouse';
}
