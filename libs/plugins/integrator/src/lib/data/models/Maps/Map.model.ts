import { AbstractModel, Attribute, listOf, localTime, type SmartTableOptions } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

/** What an integration has noted is looked at, never edited. */
export const noted = inputs({ disabled: true });

const DAY = { mask: '0000/00/00', len: 10, type: 'num' };

/** A list of entries, with the columns of all kinds and those of its own. */
export const mapList = (own: Parameters<typeof listOf>[0]): SmartTableOptions =>
  listOf(
    {
      id: 'ID',
      created: { title: 'Criado', valuePrepareFunction: localTime },
      updated: { title: 'Atualizado', valuePrepareFunction: localTime },
      ...own,
    },
    {
      actions: { add: false, edit: true, delete: false },
      edit: { icon: 'nb-lightbulb', saveIcon: 'nb-checkmark', cancelIcon: 'nb-close' },
    },
  );

/** What an integration has noted about a record of the shop, mostly the id that it has in the ERP. */
export abstract class MapModel extends AbstractModel {
  @Attribute() override id!: string;
  @noted.text('Criado', { mask: DAY }) @Attribute() created?: string;
  @noted.text('Atualizado', { mask: DAY }) @Attribute() updated?: string;
}
