import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { AnalyticsService, SystemBrowser } from '@qov/core/services';
import { Dialogs } from '../../kit';
import { WidgetImageSliderA1Component } from './widget-image-slider-a1.component';

const analytics = { pixelEvent: vi.fn(), firebaseEvent: vi.fn() };
const browser = { open: vi.fn((_address: string) => true) };
const dialogs = { choose: vi.fn(async (_header: string, _options: { text: string }[]) => undefined) };

async function show(jsondata: string): Promise<ComponentFixture<WidgetImageSliderA1Component>> {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      { provide: AnalyticsService, useValue: analytics },
      { provide: SystemBrowser, useValue: browser },
      { provide: Dialogs, useValue: dialogs },
    ],
  });
  const slider = TestBed.createComponent(WidgetImageSliderA1Component);
  slider.componentRef.setInput('jsondata', jsondata);
  await slider.whenStable();
  return slider;
}
const banners = ({ nativeElement }: ComponentFixture<unknown>) =>
  (nativeElement as HTMLElement).querySelectorAll<HTMLElement>('li:not([aria-hidden]) button');

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe = vi.fn();
      unobserve = vi.fn();
      disconnect = vi.fn();
    },
  );
});
afterEach(() => vi.unstubAllGlobals());

it.each([
  { jsondata: '{"slides":[{"src":"a.png"},{"src":"b.png"},{"src":"c.png"}]}', count: 3 },
  { jsondata: '{"slides":[{"src":"a.png"},]}', count: 0 },
  { jsondata: '{"slides":"a.png"}', count: 0 },
  { jsondata: '{"banners":[]}', count: 0 },
  { jsondata: 'null', count: 0 },
  { jsondata: '', count: 0 },
])('shows $count banners for $jsondata', async ({ jsondata, count }) => {
  vi.spyOn(console, 'error').mockReturnValue();
  expect(banners(await show(jsondata))).toHaveLength(count);
});

it.each([
  { href: '/home/category/12', target: undefined, promotion: '12', outside: false },
  { href: 'https://loja.example/', target: '_system', promotion: '', outside: true },
])('reports the link to $href and opens it', async ({ href, target, promotion, outside }) => {
  const slider = await show(JSON.stringify({ slides: [{ src: 'a.png', href, target }] }));
  const goTo = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  banners(slider)[0]!.click();
  expect(analytics.pixelEvent).toHaveBeenCalledWith(
    'BannerLinkA1',
    { url: href, banner_img: 'a.png' },
    'trackCustom',
  );
  expect(analytics.firebaseEvent.mock.calls[0]![1]).toMatchObject({ promotion_id: promotion });
  expect(browser.open.mock.calls).toEqual(outside ? [[href]] : []);
  expect(goTo.mock.calls).toEqual(outside ? [] : [[href]]);
});

it.each([
  { last: { title: 'Vinhos', href: '/c' }, options: ['Carnes', 'Carvão'] },
  { last: { title: 'Vinhos', href: '/c', target: 'app' }, options: ['Carnes', 'Carvão', 'Vinhos'] },
])('offers $options', async ({ last, options }) => {
  const links = [
    { title: 'Carnes', href: '/a', target: 'app' },
    { title: 'Carvão', href: '/b', target: 'app' },
    last,
  ];
  banners(await show(JSON.stringify({ slides: [{ src: 'a.png', links }] })))[0]!.click();
  expect(dialogs.choose.mock.calls[0]![1].map(({ text }) => text)).toEqual(options);
  expect(analytics.pixelEvent).not.toHaveBeenCalled();
});
