import parser from '@typescript-eslint/parser'
import vue from 'eslint-plugin-vue'

const instead = (control, block) => ({ selector: `VElement[name='${control}']`, message: `Use <${block}>.` })

/** Words of `docs/words.md` that hold everywhere but on paper. */
const words = [
  { selector: 'VText[value=/^\\s*[一-龥] [一-龥]\\s*$/]', message: 'No space between the characters: 取消, 确定.' },
  {
    selector: 'VAttribute[key.name=/^(label|title)$/] > VLiteral[value=/[：:]$/]',
    message: 'Labels and titles end without a colon.',
  },
]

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
        ...words,
      ],
      'vue/no-template-shadow': 'error',
      'vue/no-unused-refs': 'error',
      'vue/no-useless-template-attributes': 'error',
      'vue/no-v-html': 'error',
    },
  },
  { files: ['src/core/blocks/{PlainDialog,SideDrawer}.vue'], rules: { 'vue/no-restricted-syntax': 'off' } },
  // Papers have the words that studios know from them.
  {
    files: ['src/{printing,common/printing}/**/*.vue', 'src/**/*{Paper,Sheet,Voucher}*.vue', 'journeys/**/*.vue'],
    rules: { 'vue/no-restricted-syntax': 'off' },
  },
  // It cleans what it shows.
  { files: ['src/core/blocks/SafeHtml.vue'], rules: { 'vue/no-v-html': 'off' } },
]
