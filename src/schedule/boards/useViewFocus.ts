import { nextTick, watch, type Ref } from 'vue'

/** The day that was opened is gone with its calendar: the keys go on in what has taken its place. */
export function useViewFocus(view: () => unknown, content: Readonly<Ref<HTMLElement | null>>) {
  watch(view, async () => {
    await nextTick()
    if (document.activeElement === document.body) content.value?.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  })
}
