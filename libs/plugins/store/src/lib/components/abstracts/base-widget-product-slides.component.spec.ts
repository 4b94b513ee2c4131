import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { QOVConfig } from '@qov/core/services';
import { NEVER, ReplaySubject } from 'rxjs';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';
import { BaseWidgetProductSlidesComponent } from './base-widget-product-slides.component';

@Component({ selector: 'qov-test-slides', template: '{{ names() }}' })
class SlidesComponent extends BaseWidgetProductSlidesComponent {
  names = () => this.products()?.map((product) => product.name) ?? 'waiting';
}

describe('BaseWidgetProductSlidesComponent', () => {
  const carts = new ReplaySubject<unknown>(1);
  let server: HttpTestingController;
  let slides: ComponentFixture<SlidesComponent>;

  const chooseStore = async (id: string) => {
    localStorage.setItem('warehouse_id', id);
    carts.next({});
    await settle();
  };
  const settle = async () => {
    await new Promise((done) => setTimeout(done));
    slides.detectChanges();
  };
  const productsOf = (store: string) =>
    server.expectOne((request) => request.url.includes(`filter[inventory__warehouse]=${store}&`));
  const named = (...names: string[]) => ({
    data: names.map((name, at) => ({ type: 'Product', id: String(at), attributes: { name } })),
  });
  const host = () => slides.nativeElement as HTMLElement;

  beforeEach(async () => {
    localStorage.setItem('warehouse_id', '1');
    const cart = {
      cartChanges: carts,
      cartWarehouseChanged: NEVER,
      getWarehouseId: () => localStorage.getItem('warehouse_id'),
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([]),
        { provide: QOVConfig, useValue: { getCoreConfig: async () => ({ minimum_stock_to_sell: 3 }) } },
        { provide: ShoppingCartService, useValue: cart },
      ],
    });
    server = TestBed.inject(HttpTestingController);
    slides = TestBed.createComponent(SlidesComponent);
    slides.componentRef.setInput('category_id', '7');
    slides.detectChanges();
    await settle();
  });

  it('asks for what the store may sell of the category', async () => {
    const request = productsOf('1');
    const query = new URLSearchParams(request.request.url.split('?')[1]);
    expect(Object.fromEntries(query)).toMatchObject({
      'filter[categories__id]': '7',
      'filter[inventory__quantity__gte]': '3',
      'page[size]': '12',
    });
    expect(host().textContent).toBe('waiting');
    request.flush(named('Café'));
    await settle();
    expect(host().textContent).toBe('Café');
  });

  it('hides in a store without these products and comes back with another', async () => {
    productsOf('1').flush(named());
    await settle();
    expect(host().style.display).toBe('none');
    await chooseStore('2');
    productsOf('2').flush(named('Mel'));
    await settle();
    expect([host().style.display, host().textContent]).toEqual(['', 'Mel']);
  });

  it('drops the answer of a store that the customer has left', async () => {
    const former = productsOf('1');
    await chooseStore('2');
    expect(former.cancelled).toBe(true);
  });
});
