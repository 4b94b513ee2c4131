import { Component, ViewEncapsulation } from '@angular/core';
import { ContentViewer, EmbeddedComponents } from '@qov/core/dynamic-page-loader';
import { CorvanaEmbeddedComponents } from './embedded-components';

/** Shows the HTML of the storefront's pages with the storefront's own tags. */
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
