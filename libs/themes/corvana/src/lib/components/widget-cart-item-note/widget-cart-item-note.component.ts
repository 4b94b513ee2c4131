import { Component, DestroyRef, effect, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { AnalyticsService } from '@qov/core/services';
import { ShoppingCartService, StoreHelperService, type CartItemModel } from '@qov/plugins/store';
import { Failures } from '../../kit';

const SEPARATOR = '|';

/** Text box for the customer's note on a product in the cart. */
@Component({
  selector: 'qov-cart-item-note',
  imports: [ReactiveFormsModule],
  template: `
    <form [formGroup]="formNote">
      @if (popover()) {
        <label for="note" class="muted">Observação:</label>
        <textarea
          id="note"
          formControlName="note"
          rows="3"
          placeholder="Digite sua observação aqui..."
        ></textarea>
      } @else {
        <textarea
          formControlName="note"
          rows="2"
          aria-label="Observação"
          placeholder="Como você gostaria deste item?"
          (blur)="onLoseFocus()"
        ></textarea>
      }
    </form>
  `,
  styles: `
    :host {
      display: block;
    }
    textarea {
      display: block;
      width: 100%;
      padding: 14px 16px;
      border: 1px solid var(--qov-line-strong);
      border-radius: var(--qov-radius-m);
      background: none;
      color: inherit;
      font: inherit;
      resize: none;
      field-sizing: content;
    }
    textarea::placeholder {
      color: var(--ion-color-medium);
    }
    textarea:focus {
      outline: 2px solid var(--ion-color-primary);
      outline-offset: -2px;
    }
  `,
  host: { '(document:visibilitychange)': 'saveWritten()' },
})
export class WidgetCartItemNoteComponent {
  private readonly cart = inject(ShoppingCartService);
  private readonly helper = inject(StoreHelperService);
  private readonly analytics = inject(AnalyticsService);
  private readonly failures = inject(Failures);

  readonly item = input<CartItemModel | null>();
  readonly popover = input(false);

  readonly formNote = new FormGroup({ note: new FormControl('', { nonNullable: true }) });
  /** The item's notes as this box last read or wrote them. */
  private known = '';

  constructor() {
    effect(() => this.follow(notesOf(this.item())));
    inject(DestroyRef).onDestroy(() => this.saveWritten());
  }

  /** Shows the item's notes, also if they change in another window of the same product. */
  private follow(notes: string): void {
    if (notes !== this.known && !this.formNote.dirty) this.formNote.setValue({ note: partsOf(notes).note });
    this.known = notes;
  }

  onLoseFocus(): void {
    this.saveWritten();
  }

  /** For when the box closes or the app goes to the background, where the OS may end it: the box may still have the focus. */
  protected saveWritten(): void {
    if (this.formNote.dirty) this.saveNote();
  }

  saveNote(): void {
    const item = this.item();
    this.formNote.markAsPristine();
    // Don't overwrite notes that have changed since, for example by an option picked in place of this note.
    if (!item || notesOf(item) !== this.known) return;
    const { option, note: before, rest } = partsOf(this.known);
    const { note } = this.formNote.getRawValue();
    if (!note && !before) return;
    const written = this.helper.getCustomerNote(option, note.replaceAll(SEPARATOR, '/'));
    const notes = [written, ...rest].join(SEPARATOR);
    this.known = notes;
    this.cart.writeNotes(item, notes).subscribe({
      next: () => {
        this.analytics.pixelEvent('CustomizeProduct', {
          content_ids: item.sku,
          content_name: item.name,
          option: this.formNote.getRawValue().note,
        });
      },
      error: (failure: unknown) => {
        if (this.known !== notes) return;
        // The text stays in the box, so that the customer can change it.
        this.known = notesOf(this.item());
        void this.failures.tell(failure, { otherwise: 'Não foi possível salvar esta observação.' });
      },
    });
  }
}

const notesOf = (item?: CartItemModel | null) => item?.customer_notes ?? '';

/** Notes without a separator are the customer's own words: this box shows only where no option is chosen. */
function partsOf(notes: string): { option: string; note: string; rest: string[] } {
  const [first, second, ...rest] = notes.split(SEPARATOR);
  return second === undefined ? { option: '', note: first!, rest } : { option: first!, note: second, rest };
}
