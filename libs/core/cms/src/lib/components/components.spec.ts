/*
 * Checks the gallery and the map that CMS pages embed: where a picture leads, what a gallery draws
 * from its JSON, and where a map is centred. Nothing really navigates, because the router and
 * `window.open` are replaced by functions that write to `went`; the target in an entry tells a
 * window from a route.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { CoreCmsGalleryComponent } from './gallery/gallery.component';
import { centerOf } from './maps/maps.component';

const pictures = (...list: object[]) => JSON.stringify(list);

describe('what pages embed', () => {
  let went: string[];

  beforeEach(() => {
    went = [];
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    // `push` returns the new length, at least 1, so `!!` reports a successful navigation.
    vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockImplementation(
      async (url) => !!went.push(String(url)),
    );
    vi.spyOn(window, 'open').mockImplementation((url, target) => !went.push(`${url} in ${target}`) as never);
  });

  // A relative address gets a leading slash, and a given target opens a window even for an inner
  // page. Browsers ignore the space and the tab in the script address, so it must lead nowhere
  // despite them.
  it.each([
    { url: '/a/b?q=p%C3%A3o&y=2', leads: ['/a/b?q=p%C3%A3o&y=2'] },
    { url: 'a/b#c', leads: ['/a/b#c'] },
    { url: 'https://example.org', leads: ['https://example.org in _blank'] },
    { url: '/a', target: 'extra', leads: ['/a in extra'] },
    { url: ' java\tscript:alert(1.5)', target: '_self', leads: [] },
    { url: undefined, leads: [] },
  ])('a picture with the address $url leads to $leads', ({ leads, ...image }) => {
    TestBed.createComponent(CoreCmsGalleryComponent).componentInstance.action(image);
    expect(went).toEqual(leads);
  });

  // A picture without an id gets one from its index. Broken JSON, or JSON that isn't a list, gives
  // an empty gallery instead of an error.
  it.each([
    { images: pictures({}, { id: 'b' }), slides: ['0_banner_image', 'b'], dots: 2, arrows: 0 },
    { images: pictures({}), slides: ['0_banner_image'], dots: 0, arrows: 0 },
    {
      images: pictures({}),
      given: { indicators: 'false', arrows: 'false' },
      slides: ['0_banner_image'],
      dots: 1,
      arrows: 2,
    },
    { images: '[{', slides: [], dots: 0, arrows: 0 },
    { images: '{}', given: { indicators: 'true' }, slides: [], dots: 0, arrows: 0 },
  ])('the gallery of $images shows $slides', ({ images, given = {}, slides, dots, arrows }) => {
    const fixture = TestBed.createComponent(CoreCmsGalleryComponent);
    for (const [name, value] of Object.entries({ images, ...given }))
      fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const page: HTMLElement = fixture.nativeElement;
    expect([...page.querySelectorAll('figure')].map(({ id }) => id)).toEqual(slides);
    expect([
      page.querySelectorAll('.indicators button').length,
      page.querySelectorAll('.arrow').length,
    ]).toEqual([dots, arrows]);
  });

  // The centre is the middle of the first two pins: (-23.5 - 22.9) / 2 = -23.2. The pin at
  // latitude 0 is left out, and without another pin there is no centre.
  it.each([
    {
      pins: [
        { lat: -23.5, lng: -46.6 },
        { lat: -22.9, lng: -43.2 },
        { lat: 0, lng: 9 },
      ],
      center: [-23.2, -44.9],
    },
    { pins: [{ lat: 0, lng: 0 }], center: undefined },
  ])('the map lies around its pins', ({ pins, center }) => {
    const found = centerOf(pins);
    expect(found && [found.lat, found.lng]).toEqual(center && center.map((at) => expect.closeTo(at)));
  });
});
