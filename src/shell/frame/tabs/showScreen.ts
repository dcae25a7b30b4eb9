import { cloneVNode, getCurrentInstance, h, nextTick, onErrorCaptured, ref, type VNode } from 'vue'
import { EmptyNote } from '@/core/blocks'
import { isDrawingFault } from '@/core/blocks/drawingFaults'
import { keepScrolled } from './keepScrolled'

/** Shows a screen, and shows it again as far scrolled as it was left. One that leaves its tab empty because it fails says so and can be tried again; the other tabs go on. */
export function showScreen(props: { screen?: VNode }) {
  const holder = getCurrentInstance()!
  const attempt = ref(0)
  const isEmpty = ref(false)
  let isLogged = false

  const page = () => (holder.subTree.el as Node | null)?.parentElement
  keepScrolled((element) => page()?.contains(element) === true)

  onErrorCaptured((error, _, info) => {
    if (!isDrawingFault(info)) return true
    if (!isLogged) console.error(error)
    isLogged = true
    void nextTick(() => {
      if (page()?.textContent.trim() === '') isEmpty.value = true
    })
    return false
  })

  function retry() {
    isEmpty.value = false
    isLogged = false
    attempt.value++
  }
  return () => {
    if (isEmpty.value) return h(EmptyNote, { class: 'card', failed: true, onRetry: retry })
    return props.screen && cloneVNode(props.screen, { key: attempt.value })
  }
}
