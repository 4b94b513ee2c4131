export * from './last-step';
export * from './order-due';
export * from './order-due.component';
export * from './receiver-form.component';
