import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';

/** A kind of server record: what a permission applies to. */
export class ContentTypeModel extends AbstractModel {
  static override readonly type: string = 'content_type';

  @Attribute() override id!: string;
  /** The server's application that the kind belongs to. */
  @Attribute() app_label!: string;
  @Attribute() model!: string;
}
