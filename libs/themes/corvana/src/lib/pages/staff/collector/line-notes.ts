import type { OrderLineModel } from '@qov/plugins/store';

/** What the customer asks for: the chosen preparation, then their own words. */
export const notesText = ({ customer_notes }: OrderLineModel) => customer_notes?.replaceAll('|', ', ');
