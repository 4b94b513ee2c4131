import type { OrderLineModel } from '@qov/plugins/store';

/** The customer's notes on a line: the chosen option of the product, then their own words. */
export const notesText = ({ customer_notes }: OrderLineModel) => customer_notes?.replaceAll('|', ', ');
