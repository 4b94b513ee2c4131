import { AbstractModel, Attribute, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { PrizeModel } from './Prize.model';

const wheel = inputs();

/** A wheel that customers turn to win prizes. */
export class PrizeWheelModel extends AbstractModel {
  static override readonly type = 'Wheel';
  static override readonly endpoint = 'provider/wheel';
  static override readonly include = 'prize_list';
  static override readonly smartTableOptions = listOf({ id: 'Id', name: 'Nome', admin_email: 'E-mail' });

  @Attribute() override id!: string;
  @wheel.text('Name', { required: true }) @Attribute() name!: string;
  @wheel.count('Maximo de jogadas', { required: true }) @Attribute() max_turns!: string;
  @wheel.text('E-mail', { required: true }) @Attribute() admin_email!: string;
  @wheel.ticks('Premios', 'Prize') @HasMany() prize_list?: PrizeModel[];

  override toString(): string {
    return this.textFrom(this.name);
  }
}
