import { config } from '@vue/test-utils'
import { afterAll, beforeAll } from 'vitest'
import { defineComponent, h } from 'vue'

/** A plain field in place of the editor, which measures what only a browser lays out. */
const PlainEditor = defineComponent({
  props: { modelValue: String },
  emits: ['update:modelValue'],
  setup: (props, { emit }) => {
    const take = (event: Event) => emit('update:modelValue', (event.target as HTMLTextAreaElement).value)
    return () => h('textarea', { 'aria-label': '正文', value: props.modelValue, onInput: take })
  },
})

/** For the tests of a file. A mocked module would come too late where another file has loaded the screen. */
export function usePlainEditor() {
  const usual = config.global.stubs
  beforeAll(() => void (config.global.stubs = { ...usual, RichText: PlainEditor }))
  afterAll(() => void (config.global.stubs = usual))
}
