import { registerLocaleData } from '@angular/common';
import pt from '@angular/common/locales/pt';
import { LOCALE_ID } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { BrevaneDataStore } from '@qov/core/services';
import { ProductModel } from '@qov/plugins/store';
import { PricingA1Component } from './pricing-a1.component';

registerLocaleData(pt);

const nbsp = '\u00a0';

describe('PricingA1Component', () => {
  const show = async (inputs: { product?: object; hardcoded_price?: string }) => {
    TestBed.configureTestingModule({ providers: [{ provide: LOCALE_ID, useValue: 'pt' }] });
    const view = TestBed.createComponent(PricingA1Component);
    const give = async ({ product, hardcoded_price }: typeof inputs) => {
      const record =
        product && new ProductModel({} as BrevaneDataStore, { id: '1', attributes: { ...product } });
      view.componentRef.setInput('product', record);
      view.componentRef.setInput('hardcoded_price', hardcoded_price);
      await view.whenStable();
      const text = (selector: string) =>
        view.nativeElement.querySelector(selector)?.textContent.replaceAll(nbsp, ' ').trim() || undefined;
      return [text('s'), text('b'), text('.unit')];
    };
    return { first: await give(inputs), give };
  };

  it.each([
    { product: { base_price: 10, price: 8.5 }, reads: ['De R$ 10,00', 'R$ 8,50', '(unid)'] },
    { product: { base_price: 10, price: 10 }, reads: [undefined, 'R$ 10,00', '(unid)'] },
    { product: { base_price: 10, price: 12 }, reads: [undefined, 'R$ 10,00', '(unid)'] },
    { product: { base_price: 10 }, reads: [undefined, 'R$ 10,00', '(unid)'] },
    { product: { base_price: 10, price: 0 }, reads: [undefined, 'R$ 10,00', '(unid)'] },
    { product: {}, reads: [undefined, undefined, undefined] },
    {
      product: { unit_type: 'by_weight', base_price: 1234.5, price: 300, kilogram_price: 1200 },
      reads: ['De R$ 1.234,50', 'R$ 1.200,00', '/kg'],
    },
    { product: { unit_type: 'Unidade', base_price: 2, price: 2 }, reads: [undefined, 'R$ 2,00', '(unid)'] },
    { product: { unit_type: 'caixa', base_price: 2, price: 2 }, reads: [undefined, 'R$ 2,00', undefined] },
    { hardcoded_price: '0', reads: [undefined, 'R$ 0,00', undefined] },
    { hardcoded_price: '12.9', product: { base_price: 3 }, reads: [undefined, 'R$ 12,90', undefined] },
  ])('reads $reads for $product $hardcoded_price', async ({ reads, ...inputs }) => {
    expect((await show(inputs)).first).toEqual(reads);
  });

  it('strikes nothing through once the discount is over', async () => {
    const { give } = await show({ product: { base_price: 10, price: 8 } });
    expect(await give({ product: { base_price: 10, price: 10 } })).toEqual([undefined, 'R$ 10,00', '(unid)']);
  });
});
