/** The password of all demo users, printed when the server starts. */
export const DEMO_PASSWORD = 'mercado';
