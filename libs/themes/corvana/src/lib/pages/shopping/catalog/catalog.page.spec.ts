import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { AnalyticsService } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { EMPTY } from 'rxjs';
import { FakeDialogs } from '../../../kit/fake-dialogs.testing';
import { CatalogPage } from './catalog.page';

describe('CatalogPage', () => {
  const analytics = { pixelEvent: vi.fn(), firebaseEvent: vi.fn() };

  function searchFor(address: object) {
    localStorage.clear();
    vi.stubGlobal('matchMedia', () => Object.assign(new EventTarget(), { matches: false }));
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([]),
        new FakeDialogs().provider,
        { provide: AnalyticsService, useValue: analytics },
        {
          provide: ShoppingCartService,
          useValue: { cartChanges: EMPTY, cartWarehouseChanged: EMPTY, getWarehouseId: () => '1' },
        },
      ],
    });
    TestBed.overrideTemplate(CatalogPage, '');
    const page = TestBed.createComponent(CatalogPage);
    for (const [name, value] of Object.entries(address)) page.componentRef.setInput(name, value);
    page.detectChanges();
    const asked = TestBed.inject(HttpTestingController).match(({ url }) => url.includes('/search/'));
    return asked.map(({ request }) => Object.fromEntries(new URLSearchParams(request.url.split('?')[1])));
  }

  it.each([
    { address: { q: ' café ' }, text: 'café' },
    { address: { q: 'café', c: '7' }, text: 'café', filter: { categories__id: '7' } },
    { address: { c: '1', cc: '102' }, text: '*', filter: { categories__id: '102' } },
    { address: { p: 'promotion', q: 'café' }, text: '*', filter: { is_in_promotion: 'true' } },
    { address: { p: 'exclusive_promotion' }, text: '*', filter: { is_in_exclusive_promotion: 'true' } },
    { address: { p: 'other' }, text: '*' },
  ])('searches "$text" with $filter for $address', ({ address, text, filter = {} }) => {
    const [asked, ...others] = searchFor(address);
    const filters = Object.entries(filter).map(([name, value]) => [`filter[${name}]`, value]);
    expect(others).toEqual([]);
    expect(asked).toMatchObject({ text, 'page[size]': '16', ...Object.fromEntries(filters) });
    expect(Object.keys(asked!).filter((key) => key.startsWith('filter'))).toHaveLength(2 + filters.length);
  });

  it('notes what was searched for, and asks nothing for blanks', () => {
    searchFor({ q: ' café ' });
    expect(localStorage.getItem('historySearch')).toBe('café');
    expect(analytics.pixelEvent).toHaveBeenCalledWith('Search', { search_string: 'café' });
    expect(analytics.firebaseEvent).toHaveBeenCalledWith('search', { search_term: 'café' });
    TestBed.resetTestingModule();
    expect(searchFor({ q: '  ' })).toEqual([]);
    expect(localStorage.getItem('historySearch')).toBeNull();
  });
});
