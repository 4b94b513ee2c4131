import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AuthUserService, type BrevaneDataStore } from '@qov/core/services';
import { EMPTY, of } from 'rxjs';
import type { InventoryModel } from '../../data/models/Inventory.model';
import { ProductModel } from '../../data/models/Product.model';
import { InventoryService } from '../../data/services/inventory.service';
import { BaseProductAComponent } from './base-product-a.component';

@Component({ selector: 'qov-test-card', template: '' })
class CardComponent extends BaseProductAComponent {}

describe('BaseProductAComponent', () => {
  const cardOf = async (attributes: object, inventory?: InventoryModel) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthUserService, useValue: { userChanges: EMPTY } },
        { provide: InventoryService, useValue: { followInventory: () => of(inventory) } },
      ],
    });
    const product = new ProductModel({} as BrevaneDataStore, { id: '7', attributes: { ...attributes } });
    const view = TestBed.createComponent(CardComponent);
    view.componentRef.setInput('product', product);
    await view.whenStable();
    return { card: view.componentInstance, product };
  };

  it.each([
    { base_price: 10, price: 9.45, badge: '6' },
    { base_price: 10, price: 9.46, badge: '' },
    { base_price: 10, price: 10, badge: '' },
    { base_price: 10, price: 12, badge: '' },
    { base_price: 10, price: 0, badge: '' },
  ])('badge "$badge" for $price instead of $base_price', async ({ badge, ...prices }) => {
    expect((await cardOf(prices)).card.salePercentage()).toBe(badge);
  });

  it('keeps an empty list for a product that the store does not sell', async () => {
    expect((await cardOf({})).product.inventory).toEqual([]);
  });
});
