import { TestBed } from '@angular/core/testing';
import { AuthUserService, type BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { FavoriteService, ProductModel } from '@qov/plugins/store';
import { BehaviorSubject, Subject } from 'rxjs';
import { HeartButtonComponent } from './heart-button.component';

it('shows customers what they have marked, and changes it once however often they tap', async () => {
  const userChanges = new BehaviorSubject<UserModel | null>(null);
  const productListChanges = new Subject<ProductModel[]>();
  const marked = new Set<string>();
  let answer!: (done: boolean) => void;
  const favorites = {
    productListChanges,
    gettingList: false,
    checkFavorite: async (id: string) => marked.has(id),
    changeFavoriteState: vi.fn(() => new Promise((resolve) => (answer = resolve))),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthUserService, useValue: { userChanges } },
      { provide: FavoriteService, useValue: favorites },
    ],
  });
  const view = TestBed.createComponent(HeartButtonComponent);
  const product = new ProductModel({} as BrevaneDataStore, { id: '7', attributes: { name: 'Café' } });
  view.componentRef.setInput('product', product);
  const button = () => view.nativeElement.querySelector('button') as HTMLButtonElement | null;
  const isPressed = () => button()!.getAttribute('aria-pressed');
  const isBusy = () => button()!.getAttribute('aria-disabled');
  await view.whenStable();
  expect(button()).toBeNull();

  userChanges.next({ id: '1' } as UserModel);
  await view.whenStable();
  expect(isPressed()).toBe('false');
  marked.add('7');
  productListChanges.next([]);
  await vi.waitFor(() => expect(isPressed()).toBe('true'));

  button()!.click();
  button()!.click();
  await view.whenStable();
  expect(favorites.changeFavoriteState).toHaveBeenCalledTimes(1);
  expect([isPressed(), isBusy()]).toEqual(['false', 'true']);
  answer(true);
  await vi.waitFor(() => expect(isBusy()).toBe('false'));
});
