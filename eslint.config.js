import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

const tables = '**/*-database.service';
const clients = '**/*-api.service';
const screens = ['**/components/**', '**/pages/**'];

/** Imports run one way: screen -> business service -> table service and API client -> database, HTTP, device. */
const never = (files, ignores, group, message) => ({
  files,
  ignores: ['**/*.spec.ts', ...ignores],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      { patterns: [{ group, message, allowTypeImports: true }] },
    ],
  },
});

export default tseslint.config(
  { ignores: ['dist/', '.angular/', 'android/', 'ios/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended],
    rules: {
      '@typescript-eslint/no-unused-vars': [
        'error',
        {
          argsIgnorePattern: '^_',
          varsIgnorePattern: '^_+$',
          destructuredArrayIgnorePattern: '^_',
        },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  never(
    ['src/**/components/**/*.ts', 'src/**/pages/**/*.ts', 'src/app/*.component.ts'],
    [],
    [tables, clients, '@/tools/database/*', 'typeorm', '@capacitor/*'],
    'A screen asks a business service; it never talks to a table, a URL or a plugin.',
  ),
  never(
    ['src/**/services/**/*-database.service.ts', 'src/**/services/**/*-api.service.ts'],
    [],
    [...screens, '**/*.page', '**/*.component'],
    'A table service or an API client knows no screen.',
  ),
);
