import type { ModelClass } from '@qov/core/data';
import { MediaModel } from './Media.model';

/** The models of this library by the type names that the server writes. */
export const MEDIA_MODELS: Record<string, ModelClass> = { Media: MediaModel };
