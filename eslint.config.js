import angular from 'angular-eslint';
import prettier from 'eslint-config-prettier';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';
import { classChains } from './tools/lint/class-chains.mjs';
import { importDirections } from './tools/lint/import-directions.mjs';

const wholeDialogModule = {
  name: '@angular/material/dialog',
  importNames: ['MatDialogModule'],
  message: 'It brings a MatDialog that knows nothing of PageDialogs: import its directives one by one.',
};

const spreadLiteral = {
  selector: 'ObjectExpression > SpreadElement > ObjectExpression',
  message: 'Write the fields out: names in a spread literal are not checked.',
};

const assignedOrder = {
  selector:
    "CallExpression[callee.object.name='Object'][callee.property.name='assign']" +
    ':matches([arguments.0.name=/order(Entity)?$/i], [arguments.0.property.name=/order(Entity)?$/i],' +
    ' [arguments.0.callee.name=/order$/i], [arguments.0.callee.property.name=/order$/i])',
  message: 'Use setFields: the compiler tells it a misspelt field.',
};

const takenApart = {
  selector:
    "VariableDeclarator[id.type='ObjectPattern']" +
    '[init.name=/^(NotificationTypes|Preferences|TradeRequests|WidgetTypes)$/]',
  message:
    'Write the member whole, as Preferences.X: the build puts its value there. Taken apart, all names of this large' +
    ' enumeration are loaded, mostly with the login page.',
};

const ownWindows = [
  {
    name: '@angular/material/dialog',
    importNames: ['MatDialog', 'MatDialogModule'],
    message: 'DialogRenderService.open opens every window; import what stands inside a dialog one by one.',
  },
  { name: '@angular/material/bottom-sheet', message: 'DialogRenderService.open brings sheets from below too.' },
];

export default defineConfig(
  { ignores: ['dist/', '.angular/', '.state/', 'reports/', 'coverage/', 'src/assets/', 'shared-remote-resources/'] },
  {
    files: ['**/*.ts', '**/*.mts'],
    extends: [tseslint.configs.recommendedTypeChecked, tseslint.configs.stylisticTypeChecked, prettier],
    languageOptions: {
      parserOptions: {
        project: ['./tsconfig.spec.json', './tsconfig.node.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    plugins: { house: { rules: { 'class-chains': classChains, 'import-directions': importDirections } } },
    rules: {
      'house/class-chains': 'error',
      'house/import-directions': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-non-null-assertion': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
      '@typescript-eslint/consistent-type-definitions': ['error', 'interface'],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true, allowBoolean: true }],
      '@typescript-eslint/unbound-method': ['error', { ignoreStatic: true }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-extraneous-class': 'off',
      'no-restricted-syntax': ['error', spreadLiteral, assignedOrder, takenApart],
      'no-empty': ['error', { allowEmptyCatch: false }],
      eqeqeq: 'error',
      'no-eval': 'error',
      'no-new-func': 'error',
      'no-console': 'error',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': [
        'error',
        [
          { type: 'element', prefix: ['app', 'wuz'], style: 'kebab-case' },
          { type: 'attribute', prefix: 'app', style: 'camelCase' },
        ],
      ],
      '@angular-eslint/directive-selector': ['error', { type: 'attribute', prefix: 'app', style: 'camelCase' }],
      'no-restricted-imports': ['error', { paths: [wholeDialogModule] }],
      '@angular-eslint/no-input-rename': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/app/core/dialogs/*', '**/*.spec.ts'],
    rules: { 'no-restricted-imports': ['error', { paths: ownWindows }] },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    files: ['simulator/main.ts', 'tools/**/*.ts', 'bench/**/*.ts', 'e2e/**/*.ts'],
    rules: { 'no-console': 'off' },
  },
  {
    files: ['**/*.spec.ts', 'e2e/**/*.ts'],
    rules: {
      '@typescript-eslint/unbound-method': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      'no-restricted-syntax': ['error', spreadLiteral],
    },
  },
);
