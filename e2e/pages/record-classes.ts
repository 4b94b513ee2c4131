import { ADMIN_MODELS, type ModelClass } from '@qov/core/data';
import { addModels, type BrevaneDataStore } from '@qov/core/services';

addModels(ADMIN_MODELS);

export function recordClass(store: BrevaneDataStore, type: string): ModelClass {
  const model = store.modelOfType(type);
  if (!model) throw new Error(`No records of the type "${type}"`);
  return model;
}
