import { AbstractModel, Attribute, BelongsTo, date, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import type { ShippingMethodModel } from './ShippingMethod.model';

const rule = inputs({ wrapper_class: 'col-6' });
const timeOfDay = inputs({
  wrapper_class: 'col-6',
  required: true,
  mask: { mask: '00:00:00', len: 8, type: 'num' },
});

/** Half an hour to four hours, as minutes. */
const durations = [30, 60, 90, 120, 150, 180, 210, 240].map((minutes) => ({
  id: minutes,
  name: `${Math.floor(minutes / 60)}h ${minutes % 60 || '00'}`,
}));

const weekdays = [
  'Segunda-Feira',
  'Terça-Feira',
  'Quarta-Feira',
  'Quinta-Feira',
  'Sexta-Feira',
  'Sábado',
  'Domingo',
].map((name, id) => ({ id, name }));

/** On which days and at which hours a shipping method has slots; the server makes the slots. */
export class BookingRulesModel extends AbstractModel {
  static override readonly type: string = 'BookingRules';
  static override readonly endpoint: string = 'store/booking-rules';
  static override readonly smartTableOptions = listOf({
    id: 'ID',
    time_start: 'Horário Inicial',
    time_end: 'Horário Final',
  });

  @Attribute() override id!: string;

  @timeOfDay.text('Horário Inicial') @Attribute() time_start!: string;
  @timeOfDay.text('Horário Final') @Attribute() time_end!: string;
  @rule.input('select', 'Intervalo', { options: durations }) @Attribute() interval?: number;

  @rule.input('select', 'Tempo de segurança', { options: durations, required: true })
  @Attribute()
  safe_time!: number;

  @rule.count('Max. pedidos por intervalo', { required: true }) @Attribute() max_per_slot!: string;

  /** Counted from Monday, which is 0. */
  @rule.input('checkbox', 'Dias', { wrapper_class: 'col-12', options: weekdays })
  @Attribute()
  weekdays?: number[];

  @ExtraOptions({ type: 'hidden' }) @BelongsTo() shipping_method?: ShippingMethodModel | null;

  /**
   * The same shipping method under the name of its type: when a new rule is saved along with its parent,
   * `saveAll` sets the link that is named like the parent's type.
   */
  @ExtraOptions({ type: 'hidden' }) @BelongsTo() storecarriermanual?: ShippingMethodModel | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
