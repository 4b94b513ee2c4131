import { AbstractModel, Attribute, date, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const source = inputs();

/** Where the provider learns which addresses it can serve, and the base of the kinds of such sources. */
export class CoverageModel extends AbstractModel {
  static override readonly type: string = 'Coverage';
  static override readonly endpoint = 'provider/coverage';
  static override readonly smartTableOptions = listOf({ id: 'id', name: 'name', coverage: 'Coverage' });

  @Attribute() override id!: string;
  @Attribute() coverage?: string;

  @source.flag('Ativo', { wrapper_class: 'col-2' }) @Attribute() is_active?: boolean;

  @source.text('Name', { wrapper_class: 'col-10', required: true, disabled: true })
  @Attribute()
  name!: string;

  @source.flag('Create lead remotely (if available)') @Attribute() enable_create_remote_lead?: boolean;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() model_type?: string;
}

/** What the kinds share beyond the base's own records. */
export abstract class CoverageKindModel extends CoverageModel {
  get modelType(): this {
    return this;
  }
}
