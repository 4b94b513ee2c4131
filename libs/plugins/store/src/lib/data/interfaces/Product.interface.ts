/** The kinds of products. The kind decides which parts of the product's form are shown. */
export enum ProductClasses {
  simple = 'simple',
  variant = 'variant',
  addon = 'addon',
  bundle = 'bundle',
}

/** The inputs that a product field defined by an attribute can have. */
export enum ProductAttributeTypeValues {
  switch = 'switch',
  button = 'button',
  text = 'text',
  select = 'select',
  codeEditor = 'codeEditor',
}
