import { Component, input } from '@angular/core';

/** A link around whatever the page puts into it. The page that shows it follows it like every other link. */
@Component({
  selector: 'cms-link',
  template: `<a [attr.href]="link() || null" [class]="class()"><ng-content /></a>`,
})
export class CoreCmsLinkComponent {
  readonly link = input('');
  readonly class = input('');
}
