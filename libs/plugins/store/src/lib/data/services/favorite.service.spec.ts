import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AnalyticsService, BrevaneDataStore } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { ProductModel } from '../models/Product.model';
import { FavoriteService } from './favorite.service';

const LIST = '/api/store/product/favorites/?fields=id&page[size]=50';

describe('FavoriteService', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  let favorites: FavoriteService;
  let ana: UserModel;
  let bia: UserModel;
  const analytics = { productEvent: vi.fn() };

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        BrevaneDataStore,
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: AnalyticsService, useValue: analytics },
      ],
    });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    favorites = TestBed.inject(FavoriteService);
    ana = store.createRecord(UserModel, { id: '1' });
    bia = store.createRecord(UserModel, { id: '2' });
  });
  afterEach(() => server.verify());

  const listOf = (...ids: string[]) => ({
    data: ids.map((id) => ({ type: 'Product', id })),
    meta: { pagination: { count: ids.length, page: 1, pages: 1 } },
  });
  /** Answers the two requests of a read: the first asks for the number of pages, the second for page 1. */
  const answerList = (...ids: string[]) => {
    server.expectOne(LIST).flush(listOf(...ids));
    server.expectOne(`${LIST}&page[number]=1`).flush(listOf(...ids));
  };
  const product = (id: string, members = {}) => store.createRecord(ProductModel, { id, ...members });
  const lookup = () => server.expectOne('/api/store/product-favorite?filter[user]=1&filter[product]=5');
  const answerMarks = (...ids: string[]) =>
    lookup().flush({ data: ids.map((id) => ({ type: 'ProductFavorite', id })) });

  it('reads the list once for ten cards', async () => {
    const hearts = Array.from({ length: 10 }, (_, card) => favorites.checkFavorite(card, ana));
    expect(favorites.gettingList).toBe(true);
    answerList('3', '4');
    expect((await Promise.all(hearts)).map(String).join()).toBe(
      'false,false,false,true,true,false,false,false,false,false',
    );
    expect(favorites.gettingList).toBe(false);
    expect(await favorites.checkFavorite('3', ana)).toBe(true);
  });

  it.each([
    { when: 'a sign-out', signOut: true },
    { when: 'an expired session', signOut: false },
  ])(
    'shows no heart of the former customer after $when, even if their list is still on its way',
    async ({ signOut }) => {
      const former = favorites.checkFavorite('3', ana);
      const request = server.expectOne(LIST);
      if (signOut) favorites.clearFavouritesList();
      const present = favorites.checkFavorite('3', bia);
      expect(request.cancelled).toBe(true);
      expect(await former).toBe(false);
      answerList('4');
      expect(await present).toBe(false);

      favorites.clearFavouritesList();
      const lists = vi.fn();
      favorites.productListChanges.subscribe(lists);
      expect(await favorites.checkFavorite('4', null)).toBe(false);
      expect(lists).not.toHaveBeenCalled();
    },
  );

  it('asks again after a failed reading', async () => {
    const heart = favorites.checkFavorite('3', ana);
    server.expectOne(LIST).flush(null, { status: 500, statusText: 'Error' });
    expect([await heart, favorites.gettingList]).toEqual([false, false]);
    const second = favorites.checkFavorite('3', ana);
    answerList('3');
    expect(await second).toBe(true);
  });

  describe('with a list', () => {
    const lists: string[] = [];

    beforeEach(async () => {
      const list = favorites.getProductList(ana);
      answerList('4');
      await list;
      lists.length = 0;
      favorites.productListChanges.subscribe((products) => lists.push(products.map(({ id }) => id).join()));
    });

    it('marks a product, tells of it and reports it', async () => {
      const tapped = product('5');
      const done = favorites.changeFavoriteState(tapped, ana);
      answerMarks();
      const save = await vi.waitFor(() => server.expectOne('/api/store/product-favorite'));
      expect(save.request.body.data).toEqual({
        type: 'ProductFavorite',
        attributes: {},
        relationships: {
          user: { data: { type: 'User', id: '1' } },
          product: { data: { type: 'Product', id: '5' } },
        },
      });
      save.flush({ data: { type: 'ProductFavorite', id: '8' } });
      expect([await done, tapped.is_favorite, lists]).toEqual([true, true, ['4', '4,5']]);
      expect(analytics.productEvent).toHaveBeenCalledWith('AddToWishlist', tapped);
    });

    it('deletes every mark that the server has of a product', async () => {
      const tapped = product('5', { is_favorite: true });
      const done = favorites.changeFavoriteState(tapped, ana);
      answerMarks('8', '9');
      await vi.waitFor(() => server.expectOne('/api/store/product-favorite/8').flush(null));
      server.expectOne('/api/store/product-favorite/9').flush(null);
      expect([await done, tapped.is_favorite, lists]).toEqual([true, false, ['4', '4']]);
    });

    it.each([
      { when: 'the server refuses', status: 400, isMarked: false, told: ['4'] },
      {
        when: 'an answer is lost, until the server tells what it has',
        status: 502,
        isMarked: true,
        told: ['4', '4,5'],
      },
    ])('turns the heart back and answers when $when', async ({ status, isMarked, told }) => {
      vi.spyOn(console, 'error').mockImplementation(() => undefined);
      // `HeartButtonComponent` changes `is_favorite` before it calls the service.
      const tapped = product('5', { is_favorite: true });
      const done = favorites.changeFavoriteState(tapped, ana);
      answerMarks();
      const save = await vi.waitFor(() => server.expectOne('/api/store/product-favorite'));
      save.flush(null, { status, statusText: 'Error' });
      expect([await done, tapped.is_favorite]).toEqual([true, false]);
      if (isMarked) answerMarks('8');
      expect([tapped.is_favorite, lists]).toEqual([isMarked, told]);
    });

    it('keeps a favourite whose heart looked empty after a lost answer, and drops the older lookup', async () => {
      vi.spyOn(console, 'error').mockImplementation(() => undefined);
      const tapped = product('5');
      const first = favorites.changeFavoriteState(tapped, ana, true);
      answerMarks();
      const save = await vi.waitFor(() => server.expectOne('/api/store/product-favorite'));
      save.flush(null, { status: 502, statusText: 'Error' });
      await first;
      const late = lookup();
      const second = favorites.changeFavoriteState(tapped, ana, true);
      expect(late.cancelled).toBe(true);
      answerMarks('8');
      expect([await second, tapped.is_favorite, lists]).toEqual([true, true, ['4', '4,5']]);
    });

    it('marks nothing when the customer has left during the lookup', async () => {
      const done = favorites.changeFavoriteState(product('5'), ana);
      favorites.clearFavouritesList();
      answerMarks();
      await done;
      server.expectNone('/api/store/product-favorite');
    });

    it('leaves the next customer alone when an answer comes late', async () => {
      const tapped = product('5');
      const done = favorites.changeFavoriteState(tapped, ana);
      answerMarks();
      const save = await vi.waitFor(() => server.expectOne('/api/store/product-favorite'));
      const list = favorites.getProductList(bia);
      answerList();
      await list;
      save.flush({ data: { type: 'ProductFavorite', id: '8' } });
      await done;
      expect([tapped.is_favorite, favorites.productList]).toEqual([undefined, []]);
    });
  });
});
