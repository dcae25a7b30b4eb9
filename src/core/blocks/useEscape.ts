import { useEventListener } from '@vueuse/core'
import { toValue, watch, type MaybeRefOrGetter } from 'vue'
import { openLayer } from '../layers'
import { useInView } from './opening'

/** While a popover or an enlarged picture lies on top, Esc closes it and not the dialog around it. */
export function useEscape(isOpen: MaybeRefOrGetter<boolean>, close: () => void) {
  const isInView = useInView()
  let isOnTop = () => false
  watch(
    () => toValue(isOpen) && isInView.value,
    (open, _, onCleanup) => {
      if (!open) return
      const layer = openLayer(true)
      isOnTop = layer.isOnTop
      onCleanup(layer.end)
    },
    { immediate: true, flush: 'sync' },
  )
  // after the controls inside, and before the dialogs, which listen on the document
  useEventListener(document.documentElement, 'keydown', (event) => {
    if (event.key !== 'Escape' || !isOnTop()) return
    event.stopImmediatePropagation()
    close()
  })
}
