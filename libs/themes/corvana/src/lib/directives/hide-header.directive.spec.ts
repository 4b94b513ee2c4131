import { Component, ElementRef, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomController } from '@ionic/angular/dom-controller';
import { HideHeaderDirective } from './hide-header.directive';

@Component({
  imports: [HideHeaderDirective],
  template: `<header #header></header>
    <main qovHideHeader [header]="element()"></main>`,
})
class ScreenComponent {
  readonly element = viewChild.required('header', { read: ElementRef });
}

it('hides a header on the way down and shows it on the way up, from 15 pixels on', () => {
  const write = (change: () => void) => change();
  TestBed.configureTestingModule({ providers: [{ provide: DomController, useValue: { write } }] });
  const fixture = TestBed.createComponent(ScreenComponent);
  const [header, content] = (fixture.nativeElement as HTMLElement).children as unknown as HTMLElement[];
  Object.defineProperty(header, 'clientHeight', { value: 56 });
  fixture.detectChanges();
  const margins = [15, 16, 400, 2, 1, 0].map((scrollTop) => {
    content!.dispatchEvent(new CustomEvent('ionScroll', { detail: { scrollTop } }));
    return header!.style.marginTop;
  });
  expect(margins).toEqual(['', '-56px', '-56px', '-56px', '-56px', '0px']);
});
