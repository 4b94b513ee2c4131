/** The short name under which the back office goes. */
export const BRAND = 'Lumadrin';
export const BRAND_LABEL = `Admin ${BRAND}`;
