import { AbstractModel, Attribute } from '@qov/core/data';

/** An entry of a list that the server reads from the ERP. Forms show its text and keep its id. */
export abstract class LookupModel extends AbstractModel {
  @Attribute() override id!: string;
  @Attribute() code!: string;

  protected abstract get text(): string;

  override toString(): string {
    return `${this.text} (ID: ${this.code})`;
  }
}

/** Most lists call the text of an entry its name. */
export abstract class NamedLookupModel extends LookupModel {
  @Attribute() name!: string;

  protected get text(): string {
    return this.name;
  }
}

/** A branch of the provider. */
export class FilialModel extends NamedLookupModel {
  static override readonly type = 'FilialViewSet';
  static override readonly endpoint = 'integrator/filial';
}

/** A department that receives tickets. */
export class IssueDepartmentModel extends LookupModel {
  static override readonly type = 'IssueDepartmentViewSet';
  static override readonly endpoint = 'integrator/issue_department';

  @Attribute() integration?: string;
  @Attribute() description!: string;

  protected get text(): string {
    return this.description;
  }
}
