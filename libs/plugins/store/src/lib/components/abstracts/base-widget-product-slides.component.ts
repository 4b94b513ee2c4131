import { computed, Directive, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { untilAnswered } from '@qov/core/services';
import { NEVER } from 'rxjs';
import { CategoryModel } from '../../data/models/Category.model';
import { StoreWidget } from './store-widget';

/** The products of one category that the chosen store has in stock, as a slider shows them. */
@Directive({
  // A store without these products shows no slider; another store may bring it back.
  host: { '[style.display]': "isEmpty() ? 'none' : null" },
})
export abstract class BaseWidgetProductSlidesComponent extends StoreWidget {
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly category = input<CategoryModel>();
  readonly category_id = input<string>();
  readonly products_page_size = input<number | string>(12);

  /** Null until the products are loaded: placeholders show. */
  readonly products = this.listOfStore(() => {
    const categories__id = this.category()?.id ?? this.category_id();
    return categories__id
      ? this.readWellStocked(Number(this.products_page_size()) || 12, { categories__id })
      : NEVER;
  });
  readonly isEmpty = computed(() => this.products()?.length === 0);

  private readonly foundCategory = rxResource({
    params: () => (this.isNear() && !this.isEmpty() && !this.category() ? this.category_id() : undefined),
    stream: ({ params: id }) =>
      this.store.findRecord(CategoryModel, id, { fields: 'id,name,slug' }).pipe(untilAnswered()),
  });
  /** The category that the link beside the products opens. */
  readonly shownCategory = computed(() => this.category() ?? this.foundCategory.value());
}
