/** The kinds of products. The kind decides which parts of the product's form are shown. */
export enum ProductClasses {
  simple = 'simple',
  variant = 'variant',
  addon = 'addon',
  bundle = 'bundle',
}

/** The kinds of input that a `ProductAttributeModel` can have in the product's form. */
export enum ProductAttributeTypeValues {
  switch = 'switch',
  button = 'button',
  text = 'text',
  select = 'select',
  codeEditor = 'codeEditor',
}
