import { actionsOf, type ModelClass } from '@qov/core/data';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { BACK_OFFICE_MODELS } from '@qov/plugins/back_office';
import {
  MapCategoriasModel,
  MapCidadesModel,
  MapLogsModel,
  MapProdutoModel,
  MapRevendedoresModel,
  MapWarehouseModel,
} from '@qov/plugins/integrator';
import { NumberRangeModel, PageRedirectModel } from '@qov/plugins/provider';

// The storefront registers some of these models too, but these pages can open before it has loaded.
addModels(BACK_OFFICE_MODELS);

/** Models without an entry in the data store's registry: `recordTypes` and `recordClass` find them here. */
const OTHERS: ModelClass[] = [
  MapCategoriasModel,
  MapCidadesModel,
  MapLogsModel,
  MapProdutoModel,
  MapRevendedoresModel,
  MapWarehouseModel,
  NumberRangeModel,
  PageRedirectModel,
];

/** Types that `recordTypes` leaves out, because the demo server can't list all their records. */
const UNLISTED = [
  'CartItem',
  'CeleryWorkerViewSet',
  'ProductAttributeOption',
  'SocialAccount',
  'SocialAuth',
  'SocialToken',
  'TaskResult',
];

/** Types whose new records the server refuses, or whose form has a required but disabled `name` field. */
const NOT_ADDED = [
  'core_config',
  'core_config_group',
  'Coverage',
  'FormSubmitted',
  'InMaps',
  'Kmz',
  'Ozmap',
  'TransactionPix',
];

/** Types whose records the server never deletes. */
const NOT_DELETED = [
  'core_config',
  'core_config_group',
  'Delivery',
  'OrderLine',
  'OrderStep',
  'Permission',
  'TransactionPix',
];

/** The types whose records can be listed, by their names in the registry. */
export const recordTypes = (): string[] =>
  [...Object.entries(BrevaneDataStore.config.models), ...OTHERS.map((model) => [model.type, model] as const)]
    .filter(([type, { endpoint }]) => endpoint && !UNLISTED.includes(type))
    .map(([type]) => type)
    .sort((one, other) => one.localeCompare(other));

export function recordClass(store: BrevaneDataStore, type: string): ModelClass {
  const model = store.modelOfType(type) ?? OTHERS.find((other) => other.type === type);
  if (!model) throw new Error(`No records of the type "${type}"`);
  return model;
}

/** The actions that the server accepts for the records of a class. The options of some classes name more. */
export function workingActions(model: ModelClass) {
  const { add, edit, delete: remove } = actionsOf(model);
  return {
    edit,
    add: add && !NOT_ADDED.includes(model.type),
    delete: remove && !NOT_DELETED.includes(model.type),
  };
}
