import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

const areas = ['job', 'forms', 'counters', 'measurements', 'stock'];

const plugins = {
  group: ['@capacitor/*', '@capacitor-community/*', '@aparajita/*', '@capgo/*'],
  message: 'Only the files in src/tools/device talk to a native plugin.',
};
const otherAreas = (own) => ({
  group: areas
    .filter((area) => area !== own)
    .flatMap((area) => [`@/${area}/**/*-database.service`, `@/${area}/**/*-api.service`]),
  message: 'An area asks the business services of another one, never its tables or its server.',
});
const belowScreens = {
  group: ['**/*-database.service', '**/*-api.service', '@/tools/database/*', 'typeorm'],
  message: 'A screen asks a business service; it never talks to a table or a URL.',
};
const screens = {
  group: ['**/components/**', '**/pages/**'],
  message: 'A table service or an API client knows no screen.',
};

/**
 * Imports run one way: screen -> business service -> table service and API client -> database, HTTP,
 * device. The last entry that matches a file holds for it.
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
  never(['src/**/*.ts'], plugins, otherAreas()),
  ...areas.map((area) => never([`src/${area}/**/*.ts`], plugins, otherAreas(area))),
  never(
    ['src/**/components/**/*.ts', 'src/**/pages/**/*.ts', 'src/app/*.component.ts'],
    plugins,
    belowScreens,
  ),
  never(
    ['src/**/*-database.service.ts', 'src/**/*-api.service.ts'],
    plugins,
    otherAreas(),
    screens,
  ),
);
