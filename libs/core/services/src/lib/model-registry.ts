import { CORE_MODELS, type ModelClass } from '@qov/core/data';
import { USER_MODELS } from '@qov/core/users';

type ModelTable = Readonly<Record<string, ModelClass>>;

/** Which class the app builds for a type that the server names. */
export const registeredModels: Record<string, ModelClass> = { ...CORE_MODELS, ...USER_MODELS };

/**
 * Makes more records known, before the first answer that holds one. Whoever puts libraries together into an
 * app or into screens adds their tables, so that nobody loads records that he never sees.
 */
export function addModels(...tables: ModelTable[]): void {
  Object.assign(registeredModels, ...tables);
}
