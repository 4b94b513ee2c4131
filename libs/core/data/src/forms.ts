/** Forms of records. A file of its own, since pages without a form must not load them with the records. */
export * from './lib/forms';
