/** All demo people share it; it is printed at the start. */
export const DEMO_PASSWORD = 'mercado';
