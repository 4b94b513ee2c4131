import { Component, ViewEncapsulation } from '@angular/core';
import { ContentViewer, EmbeddedComponents } from '@qov/core/dynamic-page-loader';
import { CorvanaEmbeddedComponents } from './embedded-components';

/** Shows the HTML of the storefront's CMS pages, and creates the components of `embeddedComponents` in it. */
@Component({
  selector: 'qov-corvana-content-viewer',
  providers: [
    { provide: EmbeddedComponents, useExisting: CorvanaEmbeddedComponents },
    { provide: ContentViewer, useExisting: CorvanaContentViewer },
  ],
  encapsulation: ViewEncapsulation.None,
  template: '',
})
export class CorvanaContentViewer extends ContentViewer {}
