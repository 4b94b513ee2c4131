import { ApplicationRef, Directive, ElementRef, inject } from '@angular/core';

/** Enter leads to the next field that still lacks something, and sends a form that is complete. */
@Directive({ selector: 'form[enterLeadsOn]', host: { '(keydown.enter)': 'leadOn($event)' } })
export class EnterLeadsOnDirective {
  private readonly form = inject<ElementRef<HTMLFormElement>>(ElementRef).nativeElement;
  private readonly app = inject(ApplicationRef);

  protected leadOn(event: Event): void {
    const typing = event.target as HTMLElement;
    // Elsewhere Enter is a tap.
    if (!typing.matches('input')) return;
    event.preventDefault();
    // The last letter may have completed the form: neither its fields nor its button show that yet.
    this.app.tick();
    const open = [...this.form.querySelectorAll<HTMLIonInputElement | HTMLIonSelectElement>(UNFINISHED)];
    if (!open.length) return this.form.requestSubmit();
    const isBelow = (field: HTMLElement) =>
      typing.compareDocumentPosition(field) === Node.DOCUMENT_POSITION_FOLLOWING;
    const next = open.find(isBelow) ?? open[0]!;
    if ('open' in next) void next.open();
    else void next.setFocus();
  }
}

const UNFINISHED = 'ion-input.ng-invalid, ion-select.ng-invalid';
