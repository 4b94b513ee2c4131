import { ExtraOptions } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute, BelongsTo } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import { CoreWebsiteModel } from './CoreWebsite.model';

/** A named set of the system's settings. */
export class CoreConfigModel extends AbstractModel {
  static override readonly type: string = 'core_config';
  static override readonly endpoint: string = 'core_config';

  @Attribute() slug!: string;
  @Attribute() secure?: boolean;
  @Attribute() value?: Record<string, unknown> | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  @ExtraOptions({
    type: 'ngSelect',
    label: 'Core Website',
    wrapper_class: 'col-6',
    model: CoreWebsiteModel,
    backendResourceName: 'CoreWebsite',
  })
  @BelongsTo(() => CoreWebsiteModel)
  core_website?: CoreWebsiteModel | null;

  override get pk(): string {
    return this.slug;
  }
  override set pk(_key: unknown) {
    // Assigning has no effect, as in `AbstractModel`.
  }
}
