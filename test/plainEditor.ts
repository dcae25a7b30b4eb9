import { defineComponent, h } from 'vue'
import { useStubs } from './stubs'

/** A plain field in place of the editor, which measures what only a browser lays out. */
const PlainEditor = defineComponent({
  props: { modelValue: String },
  emits: ['update:modelValue'],
  setup: (props, { emit }) => {
    const take = (event: Event) => emit('update:modelValue', (event.target as HTMLTextAreaElement).value)
    return () => h('textarea', { 'aria-label': '正文', value: props.modelValue, onInput: take })
  },
})

/** For the tests of a file. */
export const usePlainEditor = () => useStubs({ RichText: PlainEditor })
