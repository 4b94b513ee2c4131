import { AbstractModel, Attribute, date, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

/** Disabled inputs: staff can read a kiosk's entries but not change them. */
export const noted = inputs({ disabled: true });

/** A list that opens its records, and neither adds nor removes any. */
export const logList = (columns: Parameters<typeof listOf>[0]) =>
  listOf(columns, { actions: { add: false, edit: true, delete: false }, edit: { icon: 'nb-edit' } });

/** An entry of a kiosk's log, such as a printed or a paid bill. Only the server writes it. */
export abstract class AtmLogModel extends AbstractModel {
  static override readonly isReadOnly = true;

  @noted.text('ID') @Attribute() override id!: string;
  @noted.text('Totem UUID') @Attribute() totem_uuid?: string;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
