import type { ModelClass } from '@qov/core/data';

/** Reports that the server writes and sends, for the back office. */
export const REPORT_MODELS: Record<string, ModelClass> = {};
