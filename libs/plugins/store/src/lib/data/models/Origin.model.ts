import { AbstractModel, Attribute, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions, POSITION_MASK } from '@qov/core/decorator';

/** The channel through which a cart and its order came in. */
export class OriginModel extends AbstractModel {
  static override readonly type: string = 'Origin';
  static override readonly endpoint: string = 'store/origin';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: '#ID', type: 'text' },
      name: { title: 'Nome', type: 'text' },
      is_active: { title: 'ativo', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Nome da Origem',
    wrapper_class: 'col-6',
    placeholder: '',
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Código da Origem',
    wrapper_class: 'col-6',
    placeholder: '',
    required: true,
  })
  @Attribute()
  code!: string;

  @ExtraOptions({
    type: 'text',
    mask: POSITION_MASK,
    label: 'Posicionamento',
    wrapper_class: 'col-6',
    placeholder: 'Maior mais prioridade',
    required: true,
  })
  @Attribute()
  position!: string;

  @ExtraOptions({ type: 'switch', label: 'Esta ativo?', wrapper_class: 'col-4', value: true })
  @Attribute()
  is_active!: boolean;

  override toString(): string {
    return this.textFrom(this.name, `(${this.id})`);
  }
}
