import type { ModelClass } from '@qov/core/data';
import { CORE_MODELS } from '@qov/core/data';

/** Which class the app builds for a type that the server names. Each library brings its own rows. */
export const MODELS: Readonly<Record<string, ModelClass>> = {
  ...CORE_MODELS,
};
