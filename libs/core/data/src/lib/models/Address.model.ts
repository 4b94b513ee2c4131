import { escapeHtml } from '../escape-html';
import { Attribute, BelongsTo } from '../fields/declarations';
import { AbstractModel } from './abstract.model';

/** A Brazilian postal address, with the texts by which screens show it. */
export class AddressModel extends AbstractModel {
  static override readonly type: string = 'Address';
  static override readonly endpoint: string = 'address';

  @Attribute() override id!: string;
  /** The customer's own name for the address, such as "Casa". */
  @Attribute() nickname?: string | null;
  @Attribute() first_name?: string | null;
  @Attribute() last_name?: string | null;
  @Attribute() company_name?: string | null;
  @Attribute() number!: string;
  @Attribute() street_address_1!: string;
  /** The complement, such as the number of the flat. */
  @Attribute() street_address_2?: string | null;
  /** The district. */
  @Attribute() street_address_3?: string | null;
  @Attribute() city!: string;
  @Attribute() state!: string;
  @Attribute() postal_code!: string;
  @Attribute() country?: string | null;
  @Attribute() country_area?: string | null;
  @Attribute() phone?: string | null;
  @Attribute() is_default?: boolean;
  @Attribute() latitude?: number | null;
  @Attribute() longitude?: number | null;
  @BelongsTo() user?: AbstractModel | null;

  /** The name of the person or the company that lives there. */
  get recipient(): string {
    return [this.first_name, this.last_name].filter(Boolean).join(' ') || (this.company_name ?? '');
  }

  get label_line_one(): string {
    return `${this.streetAndNumber} - ${this.street_address_3 ?? ''}`;
  }

  get label_line_two(): string | null {
    return this.street_address_2 || null;
  }

  get label_line_three(): string {
    return `${this.city ?? ''}, ${this.state ?? ''} ${formatPostalCode(this.postal_code)}`;
  }

  /** The label lines that have a text. */
  get labelLines(): string[] {
    return [this.label_line_one, this.label_line_two ?? '', this.label_line_three].filter(Boolean);
  }

  /** Street and number, district, complement and city, as far as there is a text for them. */
  get parts(): string[] {
    const [district, complement] = [this.street_address_3 ?? '', this.street_address_2 ?? ''];
    return [this.streetAndNumber, district, complement, this.label_line_three].filter(Boolean);
  }

  private get streetAndNumber(): string {
    return `${this.street_address_1 ?? ''}, ${this.number ?? ''}`;
  }

  override toString(): string {
    return `(${this.id}) - ${this.label_line_one}`;
  }

  // This app doesn't use the members below.

  /** The parts as HTML, one a line. */
  get pretty_address(): string {
    return this.parts.map(escapeHtml).join('<br />');
  }

  /** The label lines as HTML. */
  get full_label(): string {
    return this.labelLines.map(escapeHtml).join('<br>');
  }
}

function formatPostalCode(code: unknown): string {
  const digits = String(code ?? '')
    .replace(/\D/g, '')
    .slice(0, 8);
  return digits.length === 8 ? `${digits.slice(0, 5)}-${digits.slice(5)}` : digits;
}

/** A converter that returns every value unchanged. This app doesn't use it. */
export class AddressConverter {
  mask<T>(value: T): T {
    return value;
  }

  unmask<T>(value: T): T {
    return value;
  }
}
