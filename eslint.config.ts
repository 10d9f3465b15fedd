import vue from 'eslint-plugin-vue'
import type { Linter } from 'eslint'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

/** The rooms of the house, from the top down. Each may use those below it, never one above. */
const ROOMS = ['app', 'features', 'shared', 'api', 'store', 'http', 'phone']

const upwards = ROOMS.map((room, index): Linter.Config => ({
  files: [`src/${room}/**`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          ...ROOMS.slice(0, index).map((above) => ({ group: [`@/${above}/**`], message: `src/${room} stands below src/${above}.` })),
          ...(room === 'features' ? [{ group: ['@/features/**'], message: 'What two features need moves to src/shared.' }] : []),
          { regex: String.raw`^(\.\./)+(${ROOMS.join('|')})/`, message: 'Other rooms are named by "@/".' },
        ],
      },
    ],
  },
}))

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
      // So the back-end's matters add their fields to its state.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Layout of the code is the formatter's.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
    },
  },
  upwards,
)
