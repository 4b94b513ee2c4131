import type { ModelClass } from './abstract.model';

/** The models of this library by the type names that the server writes. */
export const CORE_MODELS: Record<string, ModelClass> = {};
