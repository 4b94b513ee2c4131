import type { ModelClass } from '@qov/core/data';
import { ReportModel } from './data/models';

/** Reports that the server writes and sends, for the back office. */
export const REPORT_MODELS: Record<string, ModelClass> = { Report: ReportModel };
