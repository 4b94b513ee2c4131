import { CurrencyPipe, registerLocaleData } from '@angular/common';
import pt from '@angular/common/locales/pt';
import { CUSTOM_ELEMENTS_SCHEMA, LOCALE_ID, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AnalyticsService, BrevaneDataStore } from '@qov/core/services';
import { CartItemModel, InventoryService, ProductModel, ShoppingCartService } from '@qov/plugins/store';
import { EMPTY, of } from 'rxjs';
import { CartDiscountCardComponent } from '../cart-discount-card/cart-discount-card.component';
import { CartProductItemComponent } from '../cart-product-item/cart-product-item.component';
import { FakeDialogs } from '../../kit/fake-dialogs.testing';
import { CartProductCardComponent } from './cart-product-card.component';

// Angular brings only the data for en-US along; without this call the currency pipe throws for the
// locale 'pt' provided below.
registerLocaleData(pt);

describe('a line of the cart', () => {
  const card = CartProductCardComponent;
  const discount = CartDiscountCardComponent;
  const compact = CartProductItemComponent;
  // The amounts are negative here but expected without a sign, so this row also covers the change
  // of sign: -2.5 reads "R$ 2,50".
  const offer = { price: -2.5, total: -7.5, quantity: 3, data: { name: 'Sexta do café' } };

  it.each<{ line: object; product?: object; component: Type<unknown>; text: string }>([
    {
      component: card,
      product: {},
      line: { total: 9.9, total_without_discount: 12.9 },
      text: 'Café De R$ 12,90 R$ 9,90',
    },
    { component: card, product: {}, line: { total: 9.9, total_without_discount: 9.9 }, text: 'Café R$ 9,90' },
    {
      component: card,
      product: {},
      line: { total: 1234.5, customer_notes: 'fino|<b>' },
      text: 'Café R$ 1.234,50 fino|<b>',
    },
    { component: discount, line: offer, text: 'DESCONTO: 3x R$ 2,50 Sexta do café R$ 7,50' },
    { component: discount, line: { price: -5, total: -5, quantity: 1 }, text: 'DESCONTO R$ 5,00' },
    {
      component: compact,
      product: { unit_type: 'weight_by_unit', weight: '0.570' },
      line: { quantity: 2 },
      text: '2 Café (Item cobrado por peso, aprox. 570g/unidade)',
    },
    {
      component: compact,
      product: { unit_type: 'by_weight', weight: '0.5', kilogram_price: 29.9 },
      line: { quantity: 3 },
      text: '1,5Kg Café (Item cobrado por peso, aprox. 29.9/Kg)',
    },
  ])('reads "$text"', async ({ component, line, product, text }) => {
    const cart = {
      cartChanges: EMPTY,
      cartWarehouseChanged: EMPTY,
      cartItemsChanges: EMPTY,
      // `item` is declared further down, which works because this function reads it only when
      // called. A call before that declaration has run would throw.
      cartItems: () => [item],
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: LOCALE_ID, useValue: 'pt' },
        { provide: AnalyticsService, useValue: {} },
        new FakeDialogs().provider,
        { provide: InventoryService, useValue: { followInventory: () => of(undefined) } },
        { provide: ShoppingCartService, useValue: cart },
      ],
    });
    // The child components have tests of their own.
    TestBed.overrideComponent(component, {
      set: { imports: [CurrencyPipe], schemas: [CUSTOM_ELEMENTS_SCHEMA] },
    });
    // The first `inject` creates the test module, after which it can no longer be configured, so
    // the providers and the override must come before it.
    const store = TestBed.inject(BrevaneDataStore);
    const item = store.createRecord(CartItemModel, { id: '7', ...line });
    // A row without a product stands for a discount; `isDiscount` is derived from the same
    // condition below.
    if (product) item.product = store.createRecord(ProductModel, { id: '5', name: 'Café', ...product });

    const view = TestBed.createComponent(component);
    view.componentRef.setInput('cartItem', item);
    view.componentRef.setInput('isDiscount', !product);
    await view.whenStable();
    // Text nodes are collected one by one and joined by a space, since `textContent` would run
    // neighbouring elements together, as in "CaféDe".
    const words = document.createTreeWalker(view.nativeElement, NodeFilter.SHOW_TEXT);
    const read: string[] = [];
    while (words.nextNode()) read.push(words.currentNode.nodeValue!);
    // `\s` also matches the no-break space that the currency pipe puts after "R$", so the expected
    // texts can use plain spaces.
    expect(read.join(' ').replace(/\s+/g, ' ').trim()).toBe(text);
  });
});
