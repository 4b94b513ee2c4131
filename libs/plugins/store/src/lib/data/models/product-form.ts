import { pathSegment, whyFailed, type DataStore, type DisplayColumn } from '@qov/core/data';
import { ProductClasses } from '../interfaces/Product.interface';

/** The sections of the product's form. */
export const productDG = {
  type: 'product-type',
  general: 'general-information',
  pricing: 'pricing',
  media: 'media',
  shipping: 'shipping',
  stock: 'stock',
  attributes: 'attributes',
  options: 'options',
  inventory: 'inventory',
  addons: 'addons',
  tags: 'tags',
  variants: 'variants',
};

/** Shows a field while a switch of the form is on. */
export const whenOn = (field: string) => ({ '==': [{ var: field }, true] });

const hasType = { '!=': [{ var: 'product_type.id' }, null] };

/** The form of a new product shows only the choice of its type. The other sections appear once it has one. */
export const productDisplayGroups = (): DisplayColumn[] => [
  {
    wrapper_class: 'col-6 offset-3',
    conditional: { '==': [{ var: 'product_type.id' }, null] },
    groups: [{ name: productDG.type, title: 'Tipo de Produto' }],
  },
  {
    wrapper_class: 'col-8',
    conditional: hasType,
    groups: [
      { name: productDG.general, title: 'Informação Geral' },
      { name: productDG.pricing, title: 'Preço' },
      { name: productDG.media, title: 'Imagens / Videos' },
    ],
  },
  {
    wrapper_class: 'col-4',
    conditional: hasType,
    groups: [
      { name: productDG.shipping, title: 'Envio' },
      { name: productDG.stock, title: 'Estoque' },
      { name: productDG.attributes, title: 'Atributos' },
      { name: productDG.options, title: 'Opções' },
    ],
  },
  {
    wrapper_class: 'col-12',
    conditional: { and: [hasType, { '!=': [{ var: 'product_class' }, ProductClasses.addon] }] },
    groups: [
      { name: productDG.inventory, title: '', card_wrapper: false },
      { name: productDG.addons, title: 'Add-ons' },
      { name: productDG.tags, title: 'Tags' },
    ],
  },
  {
    wrapper_class: 'col-12',
    conditional: { and: [hasType, { '==': [{ var: 'product_class' }, ProductClasses.variant] }] },
    groups: [{ name: productDG.variants, title: 'Variants' }],
  },
];

/** The uploads of the field `images`. */
export const imageUpload = {
  // Loaded by the form, so that the code for uploads is not part of what the app loads at its start.
  service: () => import('../services/product-media.service').then((module) => module.ProductMediaService),
  showPosition: true,
  additionalParameter: {
    // Positions may have gaps: the number of pictures may be lower than the last position.
    position: (
      item: { index: number },
      product: { images: unknown[] },
      shown: { position?: number | null }[] = [],
    ) => item.index + Math.max(product.images.length, ...shown.map(({ position }) => position ?? 0)),
    product: (_item: unknown, { id }: { id: string }) => JSON.stringify({ type: 'Product', id }),
  },
};

interface ButtonInput {
  group: { value: { id?: string } };
  dataStore: DataStore;
  toaster: Record<'success' | 'error', (message: string, title: string) => unknown>;
}

/** Asks the server to create or update the product's `Inventory` records, which may happen after its answer. */
export function refreshInventories({ group, dataStore, toaster }: ButtonInput): void {
  dataStore
    .httget(`api/store/product/${pathSegment(group.value.id ?? '')}/create_update_inventory`)
    .subscribe({
      next: () =>
        toaster.success(
          'Sincronização adicionada a fica com sucesso. O preço/estoque atualizado deve demorar uns instantes para receber acontecer.',
          'Success!',
        ),
      error: (failure: unknown) =>
        toaster.error(
          whyFailed(failure).details.join(' ') || 'Tente novamente em instantes.',
          'Inventários não atualizados',
        ),
    });
}
