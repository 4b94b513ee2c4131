import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { QOVConfig } from '@qov/core/services';
import type { ProductModel } from '@qov/plugins/store';
import { grid, list } from 'ionicons/icons';
import { announce, Dialogs, presenceSinceTap } from '../../kit';
import { chooseSorting, SORTINGS, type Sorting } from '../product-sort/product-sort.component';
import { ProductBlockComponent, type Listed } from './product-block.component';

/** Products in each block of the list: few, so that products scrolled past don't delay the visible ones. */
const BLOCK_SIZE = 8;

const PLACEHOLDERS: Listed[] = Array(BLOCK_SIZE).fill(undefined);

/** The icon of the layout switch in each layout, and the layout that a tap on it selects. */
const LAYOUTS: Record<string, { icon: string; next: string } | undefined> = {
  '2-col-card': { icon: grid, next: 'rows' },
  rows: { icon: list, next: '2-col-card' },
};

/** Products as cards or rows, below a line with their count, layout and sort order. The content follows them. */
@Component({
  selector: 'qov-product-listing',
  imports: [IonButton, IonIcon, ProductBlockComponent],
  templateUrl: './product-listing.component.html',
  styleUrl: './product-listing.component.css',
})
export class ProductListingComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly router = inject(Router);

  /** The number of products on all pages, as the server counts them. */
  readonly totalProductsCount = input<number>();
  readonly titlePluralMap = input.required<Record<string, string>>();
  readonly listingLayout = input<string>();
  readonly sorting = input<Sorting>();
  readonly products = input<ProductModel[]>([]);
  /** Whether the first products are still loading: placeholders show in their place. */
  readonly firstLoadingProduct = input(true);

  /** The sort order that the customer picked; undefined when they closed the menu without a choice. */
  readonly sortOption = output<Sorting | undefined>();

  private readonly settings = inject(QOVConfig).storeSettings;
  private readonly configuredLayout = computed(() => {
    const settings = this.settings();
    return settings && (settings.listing_layout || '2-col-card');
  });
  /** The layout that the customer selects lasts until the list is loaded anew. */
  protected readonly layout = linkedSignal<unknown, string | undefined>({
    source: () => [this.firstLoadingProduct(), this.listingLayout(), this.configuredLayout()],
    computation: () => this.listingLayout() || this.configuredLayout(),
  });
  protected readonly layoutSwitch = computed(() => LAYOUTS[this.layout() ?? '']);
  protected readonly sortingLabel = computed(
    () => (SORTINGS as Record<string, string>)[this.sorting() ?? ''] ?? 'Ordenar Por',
  );
  /** Whether count and buttons show. They stay while the list reloads, so that a tapped button keeps the focus. */
  protected readonly isCounted = linkedSignal<number | undefined, boolean>({
    source: this.totalProductsCount,
    computation: (count, before) => count !== undefined || Boolean(before?.value),
  });
  protected readonly countText = computed(() => {
    const [count, texts] = [this.totalProductsCount(), this.titlePluralMap()];
    if (count === undefined) return undefined;
    return (texts[`=${count}`] ?? texts.other)?.replaceAll('#', `${count}`);
  });
  protected readonly placeholders = PLACEHOLDERS;
  /** Unchanged blocks keep their array, so that Angular doesn't check them again when more products load. */
  protected readonly blocks = linkedSignal<Listed[], Listed[][]>({
    source: this.products,
    computation: (products, before) =>
      Array.from({ length: Math.ceil(products.length / BLOCK_SIZE) }, (_, at) => {
        const [block, known] = [products.slice(at * BLOCK_SIZE, (at + 1) * BLOCK_SIZE), before?.value[at]];
        return known?.length === block.length && known.every((one, place) => one === block[place])
          ? known
          : block;
      }),
  });

  constructor() {
    announce(() => (this.firstLoadingProduct() ? 'Carregando' : this.countText()));
  }

  protected onToggleListingLayout(): void {
    this.layout.update((layout) => this.layoutSwitch()?.next ?? layout);
  }

  protected async openSortMenu(tap: Event): Promise<void> {
    this.sortOption.emit(await chooseSorting(this.dialogs, tap, presenceSinceTap(this.router)));
  }
}
