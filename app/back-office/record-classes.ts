import type { ModelClass } from '@qov/core/data';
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

// These pages can open before the storefront, which makes some of them known, has been loaded.
addModels(BACK_OFFICE_MODELS);

/** Records that no answer names, and that the app therefore knows by their class alone. */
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

/** Every type of which records can be listed. */
export const recordTypes = (): string[] =>
  [...Object.values(BrevaneDataStore.config.models), ...OTHERS]
    .filter(({ endpoint }) => endpoint)
    .map(({ type }) => type)
    .sort((one, other) => one.localeCompare(other));

export function recordClass(store: BrevaneDataStore, type: string): ModelClass {
  const model = store.modelOfType(type) ?? OTHERS.find((other) => other.type === type);
  if (!model) throw new Error(`No records of the type "${type}"`);
  return model;
}
