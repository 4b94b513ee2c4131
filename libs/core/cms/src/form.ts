/**
 * The forms of the shop's pages. They have an entry point of their own, so that pages without a form don't load
 * their code.
 */
export * from './lib/components/form/form.component';
