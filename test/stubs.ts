import { config } from '@vue/test-utils'
import { afterAll, beforeAll } from 'vitest'
import { defineComponent, type Component } from 'vue'

/** Stands for what only a real browser can show. */
export const Nothing: Component = { render: () => null }

/** Stands for an awaited dialog of that kind, which is closed at once. */
export const ClosedDialog = defineComponent({
  emits: ['answer'],
  mounted() {
    this.$emit('answer')
  },
  render: () => null,
})

/**
 * For the tests of a file: other components in place of these, by name. A mocked module would come too late where another
 * file has loaded the screen.
 */
export function useStubs(stubs: Record<string, Component>) {
  const usual = config.global.stubs
  beforeAll(() => void (config.global.stubs = { ...usual, ...stubs }))
  afterAll(() => void (config.global.stubs = usual))
}
