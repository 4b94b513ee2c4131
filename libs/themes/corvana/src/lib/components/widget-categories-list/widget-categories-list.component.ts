/*
 * Requests up to 20 categories and shows them as linked cards in two columns, with four
 * placeholders until there is a value. The optional parent decides the filter, and the resource
 * loads again when it changes. Failures reach the awaited list through a signal that is shared by
 * successive loads.
 */
import { Component, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { CategoryModel } from '@qov/plugins/store';
import { map } from 'rxjs';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';

/** Categories as cards two by two: those below `parent`, or else all that the shop marks as displayable. */
@Component({
  selector: 'qov-widget-categories-list',
  imports: [AwaitedListComponent, RouterLink],
  template: `
    <qov-awaited-list [isFailing]="isFailing()">
      <div>
        @for (category of categories.value(); track category.id) {
          <a class="card" [routerLink]="'/shopping/category/' + category.id">
            @if (category.background_image_url; as image) {
              <img loading="lazy" decoding="async" [src]="image" alt="" />
            }
            {{ category.name }}
          </a>
        }
        @if (!categories.hasValue()) {
          @for (placeholder of [1, 2, 3, 4]; track placeholder) {
            <i class="bone"></i>
          }
        }
      </div>
    </qov-awaited-list>
  `,
  styles: `
    :host {
      display: block;
    }
    div {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: 12px;
      padding: 10px var(--qov-space-4);
    }
    a {
      display: flex;
      flex-direction: column;
      justify-content: center;
      gap: 10px;
      min-height: 64px;
      padding: 12px;
      color: inherit;
      font-size: var(--qov-text-s);
      font-weight: 600;
      line-height: 1.2;
      text-align: center;
      text-decoration: none;
    }
    .bone {
      height: 64px;
      border-radius: var(--qov-radius-l);
    }
    img {
      width: 100%;
      height: 80px;
      border-radius: var(--qov-radius-m);
      object-fit: cover;
    }
  `,
})
export class WidgetCategoriesListComponent {
  readonly parent = input<string>();

  private readonly store = inject(BrevaneDataStore);

  /**
   * Passed to untilAnswered on each load and read by the template, so it belongs to the component
   * and not to one request.
   */
  protected readonly isFailing = signal(false);
  protected readonly categories = rxResource({
    // The parent is wrapped in an object on purpose: a resource whose params are undefined stays
    // idle, so returning the bare input would load nothing when no parent is given.
    params: () => ({ parent: this.parent() }),
    // With parent "12" the filter is { parent__in: "12" }, and without one it is { is_displayable:
    // true }. The two are not combined, so children are not filtered by is_displayable. An empty
    // result still counts as a value and removes the placeholders.
    stream: ({ params: { parent } }) =>
      this.store
        .findAll(CategoryModel, {
          filter: parent === undefined ? { is_displayable: true } : { parent__in: parent },
          fields: 'name,slug,background_image_url,parent',
          include: 'parent',
          page: { size: 20 },
        })
        .pipe(
          untilAnswered(undefined, this.isFailing),
          map((result) => result.getModels()),
        ),
  });
}
