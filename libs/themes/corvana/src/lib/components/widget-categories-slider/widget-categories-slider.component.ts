/*
 * Lays up to 20 displayable categories out in two rows, with the column count handed to the
 * stylesheet as --columns. A tile's picture is held back until the slider has reached its column,
 * and the name is shown in the meantime. Loading, the failure flag and nearness to the screen come
 * from the StoreWidget base class, and the dots read the same slider as the list.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { CategoryModel, StoreWidget } from '@qov/plugins/store';
import { map } from 'rxjs';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';
import { SliderDotsComponent } from '../slider/slider-dots.component';
import { SliderComponent } from '../slider/slider.component';

/** The shop's departments as picture tiles in two rows that are swiped together. */
@Component({
  selector: 'qov-widget-categories-slider',
  imports: [AwaitedListComponent, RouterLink, SliderComponent, SliderDotsComponent],
  template: `
    <qov-awaited-list [isFailing]="isFailing()">
      <ul qovSlider free #slider="qovSlider" aria-label="Categorias" [style.--columns]="columns()">
        @for (category of categories(); track category.id) {
          <li>
            <a [routerLink]="baseCategoryUrl + category.id">
              @let column = $index % columns();
              @let image = column < slider.reached() / 2 && category.background_image_url;
              @if (image) {
                @let isUrgent = isNear() === 'at first' && column < 4;
                <img
                  [attr.loading]="isUrgent ? 'eager' : 'lazy'"
                  [attr.fetchpriority]="isUrgent ? 'high' : null"
                  decoding="async"
                  [src]="image"
                  [alt]="category.name"
                />
              } @else if (category.background_image_url) {
                <i></i>
              }
              <span class="clamp" [attr.aria-hidden]="image ? true : null">{{ category.name }}</span>
            </a>
          </li>
        } @empty {
          @for (tile of placeholders; track tile) {
            <li aria-hidden="true"><i class="bone"></i></li>
          }
        }
      </ul>
    </qov-awaited-list>
    @if (pager()) {
      <qov-slider-dots [slider]="slider" />
    }
  `,
  styleUrl: './widget-categories-slider.component.css',
})
export class WidgetCategoriesSliderComponent extends StoreWidget {
  /** As an attribute in a content page, any text but "false" shows the dots. */
  readonly pager = input(true, { transform: (shown: boolean | string) => String(shown) !== 'false' });

  protected readonly categories = this.listOfStore(() =>
    this.store
      .findAll(CategoryModel, {
        filter: { is_displayable: true },
        fields: 'name,slug,background_image_url',
        page: { size: 20 },
      })
      .pipe(map((result) => result.getModels())),
  );
  /**
   * Eight tiles fill two rows of four.
   */
  protected readonly placeholders = [0, 1, 2, 3, 4, 5, 6, 7];
  /**
   * Rounded up so that two rows hold an odd number: 9 categories give 5 columns, and the tile at
   * index 6 is in column 6 % 5 = 1. `||` and not `??`, because a length of 0 must also fall back
   * to the 8 placeholders, which gives 4 columns and keeps the template's modulo away from zero.
   */
  protected readonly columns = computed(() =>
    Math.ceil((this.categories()?.length || this.placeholders.length) / 2),
  );
}
