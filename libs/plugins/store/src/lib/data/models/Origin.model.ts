/*
 * Describes an origin once for three uses: the attributes of the record, the columns of its table
 * and the fields of its form. The shared `origin` settings give the fields `col-6`, which
 * `is_active` overrides with `col-4`.
 */
import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const origin = inputs({ wrapper_class: 'col-6' });

/** The channel through which a cart and its order came in. */
export class OriginModel extends AbstractModel {
  static override readonly type: string = 'Origin';
  static override readonly endpoint: string = 'store/origin';
  static override readonly smartTableOptions = listOf({ id: '#ID', name: 'Nome', is_active: 'ativo' });

  @Attribute() override id!: string;

  @origin.text('Nome da Origem', { placeholder: '', required: true }) @Attribute() name!: string;
  @origin.text('Código da Origem', { placeholder: '', required: true }) @Attribute() code!: string;

  /**
   * Typed as a string, so convert it before comparing: as text, '10' sorts before '9'.
   */
  @origin.position('Posicionamento', { placeholder: 'Maior mais prioridade', required: true })
  @Attribute()
  position!: string;

  @origin.flag('Esta ativo?', { wrapper_class: 'col-4', value: true }) @Attribute() is_active!: boolean;

  override toString(): string {
    return this.textFrom(this.name, `(${this.id})`);
  }
}
