import type { ModelClass } from '@qov/core/data';

/** Phone credit that customers buy, for the back office. */
export const MOBILE_MODELS: Record<string, ModelClass> = {};
