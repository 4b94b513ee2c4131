import { Directive, ElementRef, inject } from '@angular/core';

/** Enter leads to the next field that still lacks something; a form that is complete is sent, as everywhere. */
@Directive({ selector: 'form[enterLeadsOn]', host: { '(keydown.enter)': 'leadOn($event)' } })
export class EnterLeadsOnDirective {
  private readonly form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected leadOn(event: Event): void {
    const typing = event.target as HTMLElement;
    // Elsewhere Enter is a tap.
    if (!typing.matches('input')) return;
    const open = [...this.form.querySelectorAll<HTMLIonInputElement | HTMLIonSelectElement>(UNFINISHED)];
    if (!open.length) return;
    event.preventDefault();
    const isBelow = (field: HTMLElement) =>
      typing.compareDocumentPosition(field) === Node.DOCUMENT_POSITION_FOLLOWING;
    const next = open.find(isBelow) ?? open[0]!;
    if ('open' in next) void next.open();
    else void next.setFocus();
  }
}

const UNFINISHED = 'ion-input.ng-invalid, ion-select.ng-invalid';
