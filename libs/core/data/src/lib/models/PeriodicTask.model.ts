import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';

/** A task that the server runs at set times. */
export class PeriodicTaskModel extends AbstractModel {
  static override readonly type: string = 'PeriodicTaskViewSet';

  @Attribute() override id!: string;
}
