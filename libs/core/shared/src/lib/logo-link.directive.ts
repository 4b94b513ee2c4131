import { Directive, ElementRef, inject, input, NgModule, type OnInit } from '@angular/core';
import { QOVConfig } from '@qov/core/services';

/** Puts the shop's logo into an image. */
@Directive({ selector: '[logoLink]' })
export class CoreSharedLogoLinkDirective implements OnInit {
  private readonly image = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;
  private readonly config = inject(QOVConfig);

  /** "dark" for the logo that is meant for dark grounds. */
  readonly logoLink = input('');
  /** "large" for the large logo. */
  readonly logoSize = input('');

  async ngOnInit(): Promise<void> {
    this.image.src = await this.config.getLogoLink(this.logoLink() === 'dark', this.logoSize() === 'large');
  }
}

/** The directive as a module. This app doesn't use it. */
@NgModule({ imports: [CoreSharedLogoLinkDirective], exports: [CoreSharedLogoLinkDirective] })
export class CoreSharedLogoLinkModule {}
