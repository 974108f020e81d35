/*
 * Sets the lint rules: presets for TypeScript and Angular with some rules adjusted, and bans on
 * importing certain packages in certain folders. Each constant pairs package patterns with the
 * message a developer reads, and `never` turns such groups into one config entry that still allows
 * type imports.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

const plugins = {
  group: ['@capacitor/*', '@capacitor-community/*', '@aparajita/*', '@capgo/*'],
  message: 'Only the files in src/tools/device talk to a native plugin.',
};
const database = {
  group: ['typeorm'],
  message: 'A screen asks a business service; it never talks to a table.',
};
const dates = {
  group: ['@angular/common'],
  importNames: ['DatePipe', 'formatDate'],
  message: 'Records hold local time as if it were UTC: show their dates with the pipe `dateText`.',
};

/**
 * Packages that only some rooms may use; scripts/check-imports.ts judges the imports between our own files.
 * The last entry that matches a file holds for it.
 */
const never = (files, ...patterns) => ({
  files,
  ignores: ['**/*.spec.ts', 'src/testing/**', 'src/tools/{device,database}/**'],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      { patterns: patterns.map((pattern) => ({ ...pattern, allowTypeImports: true })) },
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
  never(['src/**/*.ts'], plugins),
  never(
    ['src/**/components/**/*.ts', 'src/**/pages/**/*.ts', 'src/app/*.component.ts'],
    plugins,
    database,
    dates,
  ),
);
