/*
 * Seeds two product types and the attributes for them. The link is written on both sides: type '1'
 * lists the attribute ids in `data`, and each attribute gets `ProductType: ['1']`. A new attribute
 * therefore needs its id added to `data` too.
 */
import type { Seed } from '../../world.ts';

/**
 * A fixed time keeps the records the same at every start.
 */
const CREATED = '2025-01-06T08:00:00-03:00';

/** Types of products, with the attributes that the back office's product form asks for. */
export const PRODUCT_TYPE_RECORDS: Seed = {
  ProductType: [
    { id: '1', name: 'Mercadoria', code: 'mercadoria', product_class: 'simple', data: ['1', '2', '3'] },
    { id: '2', name: 'Adicional', code: 'adicional', product_class: 'addon', data: [] },
  ].map((type) => ({ ...type, created: CREATED, updated: CREATED })),
  ProductAttribute: [
    { id: '1', name: 'Origem', code: 'origem', class_type: 'text', required: false, options: [] },
    {
      id: '2',
      name: 'Conservação',
      code: 'conservacao',
      class_type: 'select',
      required: false,
      options: [
        { label: 'Ambiente', value: 'ambiente' },
        { label: 'Refrigerado', value: 'refrigerado' },
        { label: 'Congelado', value: 'congelado' },
      ],
    },
    { id: '3', name: 'Contém glúten', code: 'gluten', class_type: 'switch', required: false, options: [] },
  ].map((attribute) => ({ ...attribute, ProductType: ['1'] })),
};
