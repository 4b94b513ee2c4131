import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** Each layer of the app with what lies above it: imports point downwards only, types are free. */
const layers = [
  ['libs/core', ['@qov/ui', '@qov/plugins/*', '@qov/themes/*']],
  ['ui', ['@qov/plugins/*', '@qov/themes/*']],
  ['libs/themes/velmora', ['@qov/plugins/*', '@qov/themes/corvana']],
  ['libs/plugins', ['@qov/themes/corvana']],
];

/** Taken as a whole, the kit would put every screen's controls into what the first one loads. */
const wholeKit = {
  name: '@ionic/angular',
  allowTypeImports: true,
  message: 'Import from @ionic/angular/ion-button and the like.',
};

export default defineConfig([
  { ignores: ['dist/', '.angular/', 'test-results/', 'playwright-report/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
    },
  },
  {
    files: ['app/**/*.ts', 'ui/**/*.ts', 'libs/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@typescript-eslint/no-restricted-imports': ['error', { paths: [wholeKit] }],
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
    },
  },
  {
    files: ['**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  ...layers.map(([folder, above]) => ({
    files: [`${folder}/**/*.ts`],
    // The table of all models is composed in one place from what each library brings; measurements need real models.
    ignores: ['libs/core/services/src/lib/model-registry.ts', '**/*.bench.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: [wholeKit],
          patterns: [{ group: above, allowTypeImports: true, message: 'Imports point down the layers.' }],
        },
      ],
    },
  })),
]);
