import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { QOVConfig } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from './logo-link.directive';

@Component({
  imports: [CoreSharedLogoLinkDirective],
  template: `<img [logoLink]="colour()" logoSize="large" alt="" />`,
})
class Header {
  readonly colour = signal('light');
}

it('shows the logo that the place asked for at first', async () => {
  const getLogoLink = vi.fn(async (dark: boolean, large: boolean) => `/logo-${dark}-${large}.png`);
  TestBed.configureTestingModule({ providers: [{ provide: QOVConfig, useValue: { getLogoLink } }] });
  const header = TestBed.createComponent(Header);
  await header.whenStable();
  header.componentInstance.colour.set('dark');
  await header.whenStable();
  expect(header.nativeElement.querySelector('img').getAttribute('src')).toBe('/logo-false-true.png');
});
