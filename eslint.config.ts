/*
 * Builds the ESLint flat configuration for the repository. One ordered list of folders is turned
 * into import bans, one entry per folder, and these join the TypeScript and Vue presets and the
 * project's own rule settings in the exported array. Moving a name within that list changes what
 * its folder and the others may import.
 */
import vue from 'eslint-plugin-vue'
import type { Linter } from 'eslint'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

/** The folders of `src`, from the highest layer to the lowest. A folder may import from lower layers only. */
const LAYERS = ['app', 'features', 'shared', 'api', 'store', 'http', 'phone']

const importRules = LAYERS.map((layer, index): Linter.Config => ({
  files: [`src/${layer}/**`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          ...LAYERS.slice(0, index).map((higher) => ({
            group: [`@/${higher}/**`],
            message: `src/${layer} must not import from the higher layer src/${higher}.`,
          })),
          ...(layer === 'features'
            ? [{ group: ['@/features/**'], message: 'Features must not import each other. Move what two features need to src/shared.' }]
            : []),
          { regex: String.raw`^(\.\./)+(${LAYERS.join('|')})/`, message: 'Import from another folder of src with "@/".' },
        ],
      },
    ],
  },
}))

/**
 * Order matters: later entries win, so the overrides must follow the presets.
 * `no-floating-promises` needs type information, which `projectService` supplies.
 */
export default defineConfig(
  { ignores: ['dist/', 'src/phone/recorder-worklet.js'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/no-unused-expressions': 'off',
      // The features of the back-end add fields to its state with `interface State extends X {}`.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Prettier formats the code.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
    },
  },
  {
    files: ['**/*.ts', '**/*.vue'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  importRules,
)
