import { ApplicationRef, Directive, ElementRef, inject, input } from '@angular/core';

const FIELDS = 'ion-input, ion-select, ion-checkbox, ion-radio-group';

type Field = HTMLIonInputElement | HTMLIonSelectElement | HTMLIonCheckboxElement | HTMLIonRadioGroupElement;

/**
 * Enter leads to the next invalid field, and sends a form that has none. With `enterLeadsOn="empty"` it also leads to
 * the next empty field, for forms with optional fields.
 */
@Directive({ selector: 'form[enterLeadsOn]', host: { '(keydown.enter)': 'leadOn($event)' } })
export class EnterLeadsOnDirective {
  private readonly form = inject<ElementRef<HTMLFormElement>>(ElementRef).nativeElement;
  private readonly app = inject(ApplicationRef);

  readonly enterLeadsOn = input<'' | 'empty'>('');

  protected leadOn(event: Event): void {
    const typing = event.target as HTMLElement;
    // On buttons and other controls, Enter acts as a tap.
    if (!typing.matches('input')) return;
    event.preventDefault();
    // The last letter may have completed the form: neither its fields nor its button show that yet.
    this.app.tick();
    const fields = [...this.form.querySelectorAll<Field>(FIELDS)];
    const isLacking = (field: Field) => field.matches('.ng-invalid');
    const isNext = (field: Field) =>
      typing.compareDocumentPosition(field) === Node.DOCUMENT_POSITION_FOLLOWING &&
      (isLacking(field) || (this.enterLeadsOn() === 'empty' && !field.value));
    const next = fields.find(isNext) ?? fields.find(isLacking);
    if (!next) this.form.requestSubmit();
    else if ('open' in next) void next.open();
    else void next.setFocus();
  }
}
