import { AbstractModel, Attribute, listOf, localTime } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

/** Disabled inputs: staff can read an integration's entries but not change them. */
export const noted = inputs({ disabled: true });

const day = inputs({
  disabled: true,
  mask: { mask: '0000/00/00', len: 10, type: 'num' },
  wrapper_class: 'col-4',
});

/** A list of entries: the columns that all types have, and the type's own. */
export const mapList = (own: Parameters<typeof listOf>[0]) =>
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

/** An entry that the server has written while it exchanged data with an ERP. */
export abstract class MapModel extends AbstractModel {
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @day.text('Criado') @Attribute() created?: string;
  @day.text('Atualizado') @Attribute() updated?: string;
}

/** The id that a record of the shop has in the ERP. */
export abstract class RemoteIdModel extends MapModel {
  static override readonly smartTableOptions = mapList({ remote_id: 'ID Remoto' });

  @noted.text('ID Remoto', { wrapper_class: 'col-4' }) @Attribute() remote_id?: string;
}
