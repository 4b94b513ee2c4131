/** The forms of the shop's pages. An entry of its own, so that pages without one load nothing of it. */
export * from './lib/components/form/form.component';
