import { Validators } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, HasMany, listOf, simOuNao } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { UserModel } from '@qov/core/users';
import type { OrderModel } from '@qov/plugins/store';

const agent = inputs();
const narrow = inputs({ wrapper_class: 'col-4' });

/** Somebody who sells for the internet provider. */
export class ResellerModel extends AbstractModel {
  static override readonly type = 'Reseller';
  static override readonly endpoint = 'provider/reseller';
  static override readonly include = 'user';
  /** Without the orders, which the server would gather for every line of a list. */
  static override readonly query_fields =
    'id,name,email,taxvat,active,is_employee,internal_reseller_code,created,updated,user';
  static override readonly smartTableOptions = listOf({
    id: 'ID',
    name: 'Nome',
    email: 'E-mail',
    taxvat: 'CPF/CNPJ',
    active: { title: 'Ativo?', filter: 'checkbox', valuePrepareFunction: simOuNao },
    is_employee: { title: 'Funcionário?', filter: 'checkbox', valuePrepareFunction: simOuNao },
    order_count: 'Número de pedidos',
    internal_reseller_code: 'ID Remoto',
    user: {
      title: 'Usuário QOV?',
      valuePrepareFunction: (user) => (user ? `Sim [ID: ${(user as UserModel).id}]` : 'Não'),
    },
  });

  @Attribute() override id!: string;
  @agent.text('Nome', { required: true }) @Attribute() name!: string;

  @agent.text('E-mail', { inputType: 'email', validators: [Validators.email] })
  @Attribute()
  email?: string | null;

  @agent.text('CPF/CNPJ (apenas numeros)', { required: true }) @Attribute() taxvat!: string;
  @narrow.flag('Ativo?', { value: true }) @Attribute() active?: boolean;
  @narrow.flag('Funcionário?') @Attribute() is_employee?: boolean;

  @narrow.lookup('Revendedor ERP', 'RemoteResellerViewSet')
  @Attribute()
  internal_reseller_code?: string | null;

  @agent.text('Usuário QOV', { wrapper_class: 'col-8', disabled: true })
  @BelongsTo()
  user?: UserModel | null;

  @agent.text('Total de pedidos', { wrapper_class: 'col-2', disabled: true })
  @Attribute()
  order_count?: number;

  @agent.count('Meta de pedidos', { wrapper_class: 'col-2' }) @Attribute() order_goal?: number | null;

  @narrow.lookup('Funcionário responsável', 'StaffPositionViewSet') @Attribute() staff?: string | null;

  @HasMany() orders?: OrderModel[];

  override toString(): string {
    return this.textFrom(this.name, `[ID: ${this.pk}]`);
  }
}
