import { readdirSync } from 'node:fs';
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import importX, { createNodeResolver } from 'eslint-plugin-import-x';
import tseslint from 'typescript-eslint';

/** From the ground up: a library imports only what stands before it, types too. A new one needs its place here. */
const libraries = [
  'core/interfaces',
  'core/decorator',
  'core/data',
  'core/users',
  'core/services',
  'core/auth',
  'core/pipes',
  'core/shared',
  'core/interceptors',
  'core/admin',
  'core/chunk-file-upload',
  'core/media',
  'core/builder',
  'core/media/view-media',
  'core/cms',
  'core/dynamic-page-loader',
  'ui',
  'themes/velmora',
  'plugins/fraud_consultation',
  'plugins/store',
  'plugins/store_carrier_manual',
  'plugins/store_payment_erede',
  'plugins/store_payment_pix',
  'plugins/social_network',
  'plugins/integrator',
  'plugins/provider',
  'plugins/financial_consultation',
  'plugins/atm',
  'plugins/mobile',
  'plugins/report',
  'plugins/back_office',
  'themes/corvana',
];

/** Where libraries lie that have no folder of their name below `libs/`. */
const folders = { ui: 'ui', 'core/media/view-media': 'libs/core/media/src/lib/view-media' };

const PAGES = 'libs/themes/corvana/src/lib/pages';

/** Taken as a whole, the kit would put every screen's controls into what the first one loads. */
const wholeKit = {
  name: '@ionic/angular',
  allowTypeImports: true,
  message: 'Import from @ionic/angular/ion-button and the like.',
};

export default defineConfig([
  { ignores: ['dist/', 'android/', 'ios/', '.angular/', 'test-results/', 'playwright-report/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    languageOptions: { parserOptions: { project: ['tsconfig.spec.json', 'tsconfig.node.json'] } },
    rules: {
      // A stream sends nothing when awaited, and nobody hears of a failure that nobody waits for.
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/no-floating-promises': [
        'error',
        {
          allowForKnownSafeCalls: [
            { from: 'package', package: 'node:test', name: ['test', 'describe', 'it'] },
          ],
        },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/no-unnecessary-type-assertion': 'error',
      '@typescript-eslint/dot-notation': ['error', { allowProtectedClassPropertyAccess: true }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
    },
  },
  {
    files: ['app/**/*.ts', 'ui/**/*.ts', 'libs/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { 'import-x': importX },
    settings: {
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'] },
      'import-x/resolver-next': [createNodeResolver({ extensions: ['.ts'] })],
    },
    rules: {
      '@typescript-eslint/no-restricted-imports': ['error', { paths: [wholeKit] }],
      // A class must not wait for another that waits for it: what types and screens on demand need is free.
      'import-x/no-cycle': ['error', { ignoreExternal: true, allowUnsafeDynamicCyclicDependency: true }],
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
    },
  },
  {
    files: ['app/**/*.ts', 'ui/**/*.ts', 'libs/**/*.ts'],
    ignores: ['**/*.spec.ts', '**/*.testing.ts', '**/phone-storage.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        { name: 'localStorage', message: 'It throws when it is full: use phoneStorage.' },
      ],
    },
  },
  // The pages of one section may open those of another, but use nothing else of it.
  {
    files: [`${PAGES}/**/*.ts`],
    rules: {
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: readdirSync(PAGES).map((section) => ({
            target: `${PAGES}/${section}`,
            from: `${PAGES}/**/*`,
            except: [`${PAGES}/${section}/**/*`, '**/*.page.ts', '**/*.routes.ts'],
            message: 'What several sections of pages need belongs outside `pages/`.',
          })),
        },
      ],
    },
  },
  {
    files: ['**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  // A library without a place imports none.
  libraryRules('libs/**', ['@qov/*']),
  ...libraries.map((name, place) =>
    libraryRules(
      `${folders[name] ?? `libs/${name}`}/**`,
      libraries.slice(place).map((above) => `@qov/${above}`),
    ),
  ),
  {
    files: ['libs/core/*/src/index.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "ExportNamedDeclaration[source][exportKind='value']",
          message:
            'Export the whole file: one name taken out of it makes the app load everything that this library exports at its start.',
        },
      ],
    },
  },
]);

/** Keeps a library from what it must not import: by name, on demand, or by a path into another library. */
function libraryRules(folder, forbidden) {
  const message =
    'Libraries import those before them in the list of eslint.config.js, and their own files by relative path.';
  const names = forbidden.map((name) => name.replace('/*', '').replaceAll('/', '\\/')).join('|');
  return {
    files: [`${folder}/*.ts`],
    // Tests put together what they need.
    ignores: ['**/*.spec.ts', '**/*.bench.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: [wholeKit],
          patterns: [
            { group: forbidden, message },
            { regex: '^\\..*/src/', message },
            {
              regex: '\\.page$',
              allowImportNamePattern: '^[a-z]',
              allowTypeImports: true,
              message: 'A page is loaded on demand. Import only the function that opens it as a window.',
            },
          ],
        },
      ],
      'no-restricted-syntax': [
        'error',
        { selector: `ImportExpression[source.value=/^(${names})(\\/|$)/]`, message },
      ],
    },
  };
}
