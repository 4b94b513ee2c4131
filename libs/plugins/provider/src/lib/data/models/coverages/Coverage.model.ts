import { AbstractModel, Attribute, date, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const source = inputs();

/**
 * A source that says which addresses the internet provider can serve, and the base class of the models for each kind
 * of source.
 */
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

/** Base class of the models for map files and for the services InMaps and Ozmap. */
export abstract class CoverageKindModel extends CoverageModel {
  // This app doesn't use the members below.

  get modelType(): this {
    return this;
  }
}
