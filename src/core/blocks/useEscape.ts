import { useEventListener } from '@vueuse/core'
import { toValue, type MaybeRefOrGetter } from 'vue'

/** While a popover is open, Esc closes it and not the dialog around it. */
export function useEscape(isOpen: MaybeRefOrGetter<boolean>, close: () => void) {
  // after the controls inside, and before the dialogs, which listen on the document
  useEventListener(document.documentElement, 'keydown', (event) => {
    if (event.key !== 'Escape' || !toValue(isOpen)) return
    event.stopPropagation()
    close()
  })
}
