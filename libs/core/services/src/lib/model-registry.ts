import { CORE_MODELS, type ModelClass } from '@qov/core/data';
import { USER_MODELS } from '@qov/core/users';

type ModelTable = Readonly<Record<string, ModelClass>>;

/** The model class for each type that the server names. */
export const registeredModels: Record<string, ModelClass> = { ...CORE_MODELS, ...USER_MODELS };

/**
 * Registers more model classes. Call it before the first answer that contains such records. Each app and each
 * lazily loaded part adds only the classes that it needs, so that phones load no others.
 */
export function addModels(...tables: ModelTable[]): void {
  Object.assign(registeredModels, ...tables);
}
