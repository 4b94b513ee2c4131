/** The short name of the back office. */
export const BRAND = 'Lumadrin';
export const BRAND_LABEL = `Admin ${BRAND}`;
