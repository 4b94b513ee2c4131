import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { QOVConfig, type BrevaneDataStore } from '@qov/core/services';
import { ProductModel } from '../../data/models/Product.model';
import { BaseProductFirstImageComponent } from './base-product-first-image.component';

@Component({
  selector: 'qov-test-image',
  template: `@if (loaded()) {
    <img [src]="imageSrc()" [alt]="alt()" (error)="setPlaceholderImage()" />
  }`,
})
class ImageComponent extends BaseProductFirstImageComponent {}

describe('BaseProductFirstImageComponent', () => {
  it.each([
    {
      settings: { placeholder_img_url: 'https://cdn.example/none.png' },
      placeholder: 'https://cdn.example/none.png',
    },
    { settings: {}, placeholder: '/assets/corvana/images/produto-sem-imagem.png' },
  ])('shows $placeholder when the image does not load', async ({ settings, placeholder }) => {
    TestBed.configureTestingModule({
      providers: [{ provide: QOVConfig, useValue: { getCoreConfig: () => Promise.resolve(settings) } }],
    });
    const attributes = { name: 'Café', first_image: 'https://cdn.example/cafe.png' };
    const view = TestBed.createComponent(ImageComponent);
    view.componentRef.setInput('product', new ProductModel({} as BrevaneDataStore, { id: '5', attributes }));
    view.detectChanges();
    const image = () => (view.nativeElement as HTMLElement).querySelector('img');
    expect(image()).toBeNull();

    const shown = await vi.waitFor(() => image() ?? Promise.reject(new Error('still waiting')));
    expect([shown.getAttribute('src'), shown.alt]).toEqual(['https://cdn.example/cafe.png', 'Café']);
    shown.dispatchEvent(new Event('error'));
    await view.whenStable();
    expect(shown.getAttribute('src')).toBe(placeholder);
  });
});
