/** Opens the demo shop with the pages for editing its records, which only the build for tests has. */
process.env.APP_DIST = 'dist/test-app';
console.info('\nOs registros: /test/records. A retaguarda: /test/back-office.');
await import('../server/main.ts');
