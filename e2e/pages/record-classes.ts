import type { ModelClass } from '@qov/core/data';
import { addModels, type BrevaneDataStore } from '@qov/core/services';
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

export function recordClass(store: BrevaneDataStore, type: string): ModelClass {
  const model = store.modelOfType(type) ?? OTHERS.find((other) => other.type === type);
  if (!model) throw new Error(`No records of the type "${type}"`);
  return model;
}
