import { Component, inject } from '@angular/core';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { BRAND_LABEL } from '../brand';

/** The back office's footer, with the version and the maker. */
@Component({
  selector: 'lumadrin-footer',
  template: `
    {{ brandLabel }} | QOV {{ version }} | Made by
    <a target="_blank" rel="noopener" href="https://vantrel.example">Vantrel</a> {{ fullYear }}
  `,
  styles: `
    a {
      color: inherit;
      font-weight: 600;
    }
  `,
  host: { role: 'contentinfo', lang: 'en' },
})
export class FooterComponent {
  protected readonly env = inject(ENVIRONMENT);
  protected readonly fullYear = new Date().getFullYear();
  protected readonly brandLabel = BRAND_LABEL;
  /** Only the framework's version: the part after the "-" counts releases of the phone app. */
  protected readonly version = this.env.version.split('-')[0];
}
