import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { AuthUserService } from '@qov/core/services';
import { FavoriteService, type ProductModel } from '@qov/plugins/store';
import { combineLatest, startWith } from 'rxjs';

/** Marks a product as a favourite. Visitors, who have none, do not see it. */
@Component({
  selector: 'qov-heart-button',
  template: `
    @if (user()) {
      <button
        type="button"
        [attr.aria-label]="'Favorito: ' + product().name"
        [attr.aria-pressed]="product().is_favorite === true"
        [attr.aria-disabled]="isBusy()"
        (click)="switchFavoriteState()"
      >
        @if (isBusy()) {
          <i></i>
        } @else {
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path
              d="M12 20.6C7 17 3 13.2 3 8.7 3 6 5.1 3.9 7.6 3.9c3 0 4.4 2.9 4.4 2.9s1.4-2.9 4.4-2.9C18.9 3.9 21 6 21 8.7c0 4.5-4 8.3-9 11.9z"
            />
          </svg>
        }
      </button>
    }
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      color: var(--ion-color-danger);
    }
    svg {
      width: 22px;
      fill: none;
      stroke: currentColor;
      stroke-width: 1.5;
      stroke-linejoin: round;
    }
    [aria-pressed='true'] svg {
      fill: currentColor;
    }
    i {
      width: 18px;
      height: 18px;
      border: 3px dotted;
      border-radius: 50%;
      animation: turn 1.6s linear infinite;
    }
  `,
})
export class HeartButtonComponent {
  private readonly users = inject(AuthUserService);
  private readonly favorites = inject(FavoriteService);

  readonly product = input.required<ProductModel>();

  protected readonly user = toSignal(this.users.userChanges);
  private readonly enableFavorite = signal(true);
  /** A change or the list is on its way: a spinner shows, and taps do nothing. */
  protected readonly isBusy = computed(() => !this.enableFavorite() || this.favorites.gettingList);

  constructor() {
    // The list of favourites loads page by page: look the product up again after each one.
    const listChanges = this.favorites.productListChanges.pipe(startWith(null));
    combineLatest([toObservable(this.product), this.users.userChanges, listChanges])
      .pipe(takeUntilDestroyed())
      .subscribe(async ([product, user]) => {
        if (user) product.is_favorite = await this.favorites.checkFavorite(product.id, user);
      });
  }

  protected async switchFavoriteState(): Promise<void> {
    const [product, user] = [this.product(), this.user()];
    if (!user || this.isBusy()) return;
    this.enableFavorite.set(false);
    const isWanted = !product.is_favorite;
    product.is_favorite = isWanted;
    this.enableFavorite.set(await this.favorites.changeFavoriteState(product, user, isWanted));
  }
}
