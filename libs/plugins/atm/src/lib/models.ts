import type { ModelClass } from '@qov/core/data';

/** Self-service kiosks, what they printed and what was paid there, for the back office. */
export const ATM_MODELS: Record<string, ModelClass> = {};
