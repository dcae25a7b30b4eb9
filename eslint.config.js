import parser from '@typescript-eslint/parser'
import vue from 'eslint-plugin-vue'

const instead = (control, block) => ({ selector: `VElement[name='${control}']`, message: `Use <${block}>.` })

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
      'vue/no-restricted-syntax': [
        'error',
        instead('el-dialog', 'PlainDialog'),
        instead('el-drawer', 'SideDrawer'),
        instead('el-input-number', 'NumberInput'),
      ],
      'vue/no-template-shadow': 'error',
      'vue/no-unused-refs': 'error',
      'vue/no-useless-template-attributes': 'error',
      'vue/no-v-html': 'error',
    },
  },
  { files: ['src/core/blocks/{PlainDialog,SideDrawer}.vue'], rules: { 'vue/no-restricted-syntax': 'off' } },
  // It cleans what it shows.
  { files: ['src/core/blocks/SafeHtml.vue'], rules: { 'vue/no-v-html': 'off' } },
]
