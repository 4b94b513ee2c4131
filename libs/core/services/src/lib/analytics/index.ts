export * from './analytics.service';
export type * from './commerce-events';
export * from './crash-reports.service';
export * from './firebase-events.service';
export * from './tracking-consent.service';
