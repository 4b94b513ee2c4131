import { Component, input } from '@angular/core';

/** A link around the tag's content. `ContentViewer` handles its clicks, like those of all links in a page. */
@Component({
  selector: 'cms-link',
  template: `<a [attr.href]="link() || null" [class]="class()"><ng-content /></a>`,
})
export class CoreCmsLinkComponent {
  readonly link = input('');
  readonly class = input('');
}
