import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';

/** The author of a theme or plug-in. This app doesn't use it. */
export class AuthorModel extends AbstractModel {
  static override readonly type: string = 'core_author';

  @Attribute() override id!: string;
  @Attribute() name!: string;
  @Attribute() email?: string;
  @Attribute() website?: string;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
