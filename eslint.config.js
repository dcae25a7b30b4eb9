import parser from '@typescript-eslint/parser'
import vue from 'eslint-plugin-vue'

/** Templates only; oxlint sees to the scripts. */
export default [
  { ignores: ['dist', '.cache', '.demo', '**/*.{js,mjs,ts}'] },
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser } },
    linterOptions: { reportUnusedDisableDirectives: 'off' },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/no-template-shadow': 'error',
      'vue/no-unused-refs': 'error',
      'vue/no-useless-template-attributes': 'error',
      'vue/no-v-html': 'error',
    },
  },
  // It cleans what it shows.
  { files: ['src/core/blocks/SafeHtml.vue'], rules: { 'vue/no-v-html': 'off' } },
]
