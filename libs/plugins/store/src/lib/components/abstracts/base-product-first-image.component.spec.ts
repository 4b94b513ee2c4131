import { Component, signal } from '@angular/core';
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

it('shows a placeholder that loads while a product has no image that does', async () => {
  const storeSettings = signal<{ placeholder_img_url: string } | undefined>(undefined);
  TestBed.configureTestingModule({
    providers: [{ provide: QOVConfig, useValue: { storeSettings } }],
  });
  const view = TestBed.createComponent(ImageComponent);
  const show = (id: string, first_image: string) => {
    const product = new ProductModel({} as BrevaneDataStore, {
      id,
      attributes: { name: 'Café', first_image },
    });
    view.componentRef.setInput('product', product);
    view.detectChanges();
  };
  const image = () => (view.nativeElement as HTMLElement).querySelector('img');
  const fail = async () => {
    image()!.dispatchEvent(new Event('error'));
    await view.whenStable();
    return image()!.getAttribute('src');
  };
  show('5', 'https://cdn.example/cafe.png');
  expect(image()).toBeNull();
  storeSettings.set({ placeholder_img_url: 'https://cdn.example/none.png' });

  await vi.waitFor(() => expect(image()?.getAttribute('src')).toBe('https://cdn.example/cafe.png'));
  expect(image()!.alt).toBe('Café');
  expect(await fail()).toBe('https://cdn.example/none.png');
  expect(await fail()).toBe('/assets/corvana/images/produto-sem-imagem.png');
  show('6', 'https://cdn.example/pao.png');
  expect(image()!.getAttribute('src')).toBe('https://cdn.example/pao.png');
});
