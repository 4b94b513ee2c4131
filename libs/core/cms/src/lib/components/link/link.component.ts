import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';

/** A way to another screen of the app, around whatever the page puts into it. */
@Component({
  selector: 'cms-link',
  template: `<a [href]="link()" [class]="class()" (click)="navigate($event)"><ng-content /></a>`,
})
export class CoreCmsLinkComponent {
  readonly link = input('');
  readonly class = input('');

  private readonly router = inject(Router);

  protected navigate(tap: Event): void {
    tap.preventDefault();
    // Always a path of the app, whether or not it begins with a slash.
    if (this.link()) void this.router.navigateByUrl(`/${this.link().replace(/^\/+/, '')}`);
  }
}
