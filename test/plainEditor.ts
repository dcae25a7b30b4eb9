import { config } from '@vue/test-utils'
import { afterAll, beforeAll } from 'vitest'
import { h } from 'vue'

type Emit = (name: 'update:modelValue', text: string) => void

/** A plain field in place of the editor, which measures what only a browser lays out. */
const PlainEditor = {
  props: ['modelValue'],
  emits: ['update:modelValue'],
  setup:
    (props: { modelValue: string }, { emit }: { emit: Emit }) =>
    () =>
      h('textarea', {
        'aria-label': '正文',
        value: props.modelValue,
        onInput: (event: Event) => emit('update:modelValue', (event.target as HTMLTextAreaElement).value),
      }),
}

/** For the tests of a file. A mocked module would come too late where another file has loaded the screen. */
export function usePlainEditor() {
  const usual = config.global.stubs
  beforeAll(() => void (config.global.stubs = { ...usual, RichText: PlainEditor }))
  afterAll(() => void (config.global.stubs = usual))
}
