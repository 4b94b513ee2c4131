/** The staff's way to the answers of forms. An entry of its own: no page of the shop shows it. */
export * from './lib/components/form-report/form-report.component';
