/*
 * Loads a list of categories and, when a parent id is given, the parent category too, as one
 * resource. `forkJoin` emits once both answers are there; a failed parent counts as undefined,
 * while failed categories fail the whole load. The parent's name then goes to `namePage`. A new
 * `parentId` starts the load again.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { BrevaneDataStore } from '@qov/core/services';
import { CategoryModel } from '@qov/plugins/store';
import { chevronForward } from 'ionicons/icons';
import { catchError, forkJoin, map, of } from 'rxjs';
import { FooterA1Component } from '../../../components/footer-a1/footer-a1.component';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { ProductStripComponent } from '../../../components/widget-product-slides/product-strip.component';
import { WidgetProductSlidesA2Component } from '../../../components/widget-product-slides/widget-product-slides-a2.component';
import { LoadedComponent, namePage } from '../../../kit';

const FIELDS = 'name,slug,id';

/** The shop's main categories. With a parent category, some of its products and below them its subcategories. */
@Component({
  selector: 'qov-market-categories',
  imports: [
    FooterA1Component,
    HeaderA1Component,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    LoadedComponent,
    ProductStripComponent,
    RouterLink,
    WidgetProductSlidesA2Component,
  ],
  templateUrl: './categories.page.html',
  styleUrl: './categories.page.css',
})
export class CategoriesPage {
  private readonly store = inject(BrevaneDataStore);

  readonly parentId = input<string>();

  protected readonly icons = { chevronForward };
  /**
   * The id is wrapped in an object because a resource whose params are undefined stays idle:
   * without a parent id, the main categories would never load.
   */
  protected readonly page = rxResource({
    params: () => ({ id: this.parentId() }),
    // Loaded together: if the parent arrived later, its products would push down the subcategories.
    stream: ({ params: { id } }) =>
      forkJoin({ categories: this.readCategories(id), parent: id ? this.readParent(id) : of(undefined) }),
  });
  /**
   * Undefined until the first load ends, after a failure, without a parent id and when the parent
   * couldn't be read. hasValue() goes first, as value() may throw after a failed load.
   */
  protected readonly parent = computed(() => (this.page.hasValue() ? this.page.value().parent : undefined));

  constructor() {
    namePage(() => this.parent()?.name);
  }

  /**
   * With parent "7" the filter is { parent__in: "7" }; is_displayable is asked for only without a
   * parent. Either way one page of at most 100 categories is read, and nothing here fetches a
   * second.
   */
  private readCategories(parent?: string) {
    return this.store
      .findAll(CategoryModel, {
        fields: FIELDS,
        include: '',
        filter: parent ? { parent__in: parent } : { is_displayable: true },
        page: { size: 100 },
      })
      .pipe(map((answer) => answer.getModels()));
  }

  private readParent(id: string) {
    // The subcategories are useful without their parent's name and products.
    return this.store.findRecord(CategoryModel, id, { fields: FIELDS }).pipe(catchError(() => of(undefined)));
  }
}
