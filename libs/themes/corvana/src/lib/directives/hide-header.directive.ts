import { Directive, inject, input, type ElementRef, type OnInit } from '@angular/core';
import type { ScrollCustomEvent } from '@ionic/angular';
import { DomController } from '@ionic/angular/dom-controller';

/**
 * Slides a header away when the content is scrolled down, and back when it is scrolled up past that position.
 * This app doesn't use it.
 */
@Directive({
  selector: '[qovHideHeader]',
  host: { '(ionScroll)': 'onContentScroll($event)' },
})
export class HideHeaderDirective implements OnInit {
  private readonly dom = inject(DomController);

  readonly header = input.required<ElementRef<HTMLElement>>();

  /** The scroll position at which the header was last hidden or shown. */
  private lastY = 0;
  private delta = 0;
  private readonly offset = 15;
  private isHidden = false;

  ngOnInit(): void {
    this.style('transition', 'margin-top 700ms');
  }

  protected onContentScroll(event: Event): void {
    const { scrollTop } = (event as ScrollCustomEvent).detail;
    this.delta = this.lastY - scrollTop;
    if (this.isHidden ? this.delta > this.offset : this.delta < -this.offset) {
      this.isHidden = !this.isHidden;
      this.style('margin-top', this.isHidden ? `-${this.header().nativeElement.clientHeight}px` : '0');
      this.delta = 0;
    }
    if (this.delta === 0) this.lastY = scrollTop;
  }

  private style(property: string, value: string): void {
    this.dom.write(() => this.header().nativeElement.style.setProperty(property, value));
  }
}
