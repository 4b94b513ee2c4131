import { computed, DestroyRef, Directive, inject, input, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { QOVConfig } from '@qov/core/services';
import { first, fromEvent } from 'rxjs';
import type { ProductModel } from '../../data/models/Product.model';

const ADMIN_PLACEHOLDER = '/admin/assets/images/produto-sem-imagem.png';
const PLACEHOLDER = '/assets/corvana/images/produto-sem-imagem.png';

/** A product's first image; the shop's placeholder where it has none or none that loads. */
@Directive()
export abstract class BaseProductFirstImageComponent {
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly settings = inject(QOVConfig).storeSettings;

  /** Undefined until it is loaded, null if the shop has deleted it. */
  readonly product = input<ProductModel | null>();
  /** The style class of the image itself. */
  readonly class = input('');

  /** How many images have failed to load for this product. */
  private readonly failures = linkedSignal({ source: this.product, computation: () => 0 });

  readonly placeholderFullUrl = computed(() => this.settings()?.placeholder_img_url || undefined);
  /** Undefined until the settings are loaded: the shop's placeholder is one of them. */
  readonly imageSrc = computed(() => {
    const product = this.product();
    if (!this.settings() || product === undefined) return undefined;
    const images = [product?.firstImageUrl, this.placeholderFullUrl()].filter(Boolean);
    return images[this.failures()] ?? this.builtInPlaceholder();
  });
  readonly alt = computed(() => {
    const product = this.product();
    return (product?.first_image && product.first_image_alt) || product?.name || '';
  });
  readonly loaded = computed(() => this.imageSrc() !== undefined);

  /** For an image that does not load. */
  setPlaceholderImage(): void {
    this.failures.update((count) => count + 1);
    // Images that failed without a connection are tried again when it returns.
    fromEvent(window, 'online')
      .pipe(first(), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.failures.set(0));
  }

  private builtInPlaceholder(): string {
    return this.router.url.includes('store/') ? ADMIN_PLACEHOLDER : PLACEHOLDER;
  }
}
