/**
 * The report of a form's answers, for staff. It has an entry point of its own, because no page of the shop
 * shows it.
 */
export * from './lib/components/form-report/form-report.component';
