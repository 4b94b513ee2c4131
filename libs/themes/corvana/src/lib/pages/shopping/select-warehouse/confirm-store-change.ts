import type { QOVConfig } from '@qov/core/services';
import type { Dialogs } from '../../../kit';

const WARNING = 'Você está mudando de loja. Preços, promoções e disponibilidade podem sofrer alterações';

/** Warns the customer that prices and stock differ in another store, and asks whether to change. */
export async function confirmStoreChange(dialogs: Dialogs, config: QOVConfig): Promise<boolean> {
  const { warehouse_change_msg } = await config.getCoreConfig('store_manager_config');
  return dialogs.ask('Atenção', warehouse_change_msg || WARNING, { yes: 'Continuar', no: 'Cancelar' });
}
