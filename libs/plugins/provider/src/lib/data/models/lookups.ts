import { AbstractModel, Attribute } from '@qov/core/data';

/** An entry of a list that the server reads from the ERP. Forms show its text and keep its id. */
export abstract class LookupModel extends AbstractModel {
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @Attribute() code!: string;

  protected abstract get text(): string;

  override toString(): string {
    return this.textFrom(this.text, this.code && `(ID: ${this.code})`);
  }
}

/** An entry whose text is its `name`, as in most lists. */
export abstract class NamedLookupModel extends LookupModel {
  @Attribute() name!: string;

  protected get text(): string {
    return this.name;
  }
}

/** A value by which the ERP sorts tickets. */
abstract class TicketLookupModel extends LookupModel {
  @Attribute() integration?: string;
  @Attribute() description!: string;

  protected get text(): string {
    return this.description;
  }
}

/** A kind of document that bills customers. */
export class BillingDocumentTypeModel extends NamedLookupModel {
  static override readonly type = 'BillingDocumentTypeViewSet';
  static override readonly endpoint = 'integrator/billing_document_type';
}

/** A template by which bills are printed. */
export class ModeloImpressaoModel extends NamedLookupModel {
  static override readonly type = 'ModeloImpressaoViewSet';
  static override readonly endpoint = 'integrator/modelo_impressao';
}

/** An entry of the analytic plan under which sales are booked. */
export class PlanejamentoModel extends NamedLookupModel {
  static override readonly type = 'PlanejamentosViewSet';
  static override readonly endpoint = 'integrator/planejamento';

  @Attribute() integration?: string;
}

/** A cash account. */
export class ContaModel extends NamedLookupModel {
  static override readonly type = 'ContasViewSet';
  static override readonly endpoint = 'integrator/contas';

  @Attribute() integration?: string;
}

/** A position that members of staff hold. */
export class StaffPositionModel extends NamedLookupModel {
  static override readonly type = 'StaffPositionViewSet';
  static override readonly endpoint = 'integrator/staff_position';
}

/** A stage of a prospect, who may become a customer. */
export class ProspectStatusModel extends LookupModel {
  static override readonly type = 'ProspectStatusViewSet';
  static override readonly endpoint = 'integrator/prospect_status';

  @Attribute() integration?: string;
  @Attribute() descricao!: string;

  protected get text(): string {
    return this.descricao;
  }
}

/** A way in which customers are billed. */
export class BillingTypeModel extends NamedLookupModel {
  static override readonly type = 'BillingTypeViewSet';
  static override readonly endpoint = 'integrator/billing_type';
}

/** A field that the ERP keeps of each product. */
export class ProductFieldModel extends NamedLookupModel {
  static override readonly type = 'ProductFieldViewSet';
  static override readonly endpoint = 'integrator/product_field';
}

/** An entry of the ERP's list of resellers. */
export class RemoteResellerModel extends NamedLookupModel {
  static override readonly type = 'RemoteResellerViewSet';
  static override readonly endpoint = 'integrator/remote_reseller';
}

/** An entry of the ERP's list of staff. */
export class StaffModel extends NamedLookupModel {
  static override readonly type = 'StaffViewSet';
  static override readonly endpoint = 'integrator/staff';

  @Attribute() integration?: string;
}

/** A department that receives tickets. */
export class IssueDepartmentModel extends TicketLookupModel {
  static override readonly type = 'IssueDepartmentViewSet';
  static override readonly endpoint = 'integrator/issue_department';
}

/** A type of ticket. */
export class AttendanceModel extends TicketLookupModel {
  static override readonly type = 'AttendanceViewSet';
  static override readonly endpoint = 'integrator/attendance';
}

/** A branch of the internet provider. */
export class FilialModel extends NamedLookupModel {
  static override readonly type = 'FilialViewSet';
  static override readonly endpoint = 'integrator/filial';
}

/** A collection agreement with a bank (carteira de cobrança), under which bills are issued. */
export class CarteiraCobrancaModel extends NamedLookupModel {
  static override readonly type = 'CarteiraCobrancaViewSet';
  static override readonly endpoint = 'integrator/carteira_cobranca';
}

/** A day on which the ERP lets bills fall due. */
export class RemoteDueDateModel extends LookupModel {
  static override readonly type = 'RemoteDueDateViewSet';
  static override readonly endpoint = 'integrator/due_dates';

  @Attribute() date_name!: string;

  protected get text(): string {
    return this.date_name;
  }
}
