import { computed, inject, nextTick, onScopeDispose, provide, watch, type Ref } from 'vue'
import { openLayer } from '../layers'
import { ignoreSecondClick } from '../presses'
import { stopByEscape } from '../request/longWaits'
import { mayCloseWork, workPlaceKey, type Work, type WorkPlace } from '../unsavedWork'
import { openingKey, useInView } from './opening'
import { isArriving } from './useArriving'

export interface FrameProps {
  /** Something is being saved: the user can't close it meanwhile, unless the save still waits for files. */
  saving?: boolean
  /** What is typed in it, where the component that shows it keeps that: `useUnsavedWork` gives it. */
  work?: Work
  /** Asked before the user closes it, in place of the question about unsaved work; it stays open unless that is true. */
  mayClose?: () => boolean | Promise<boolean>
}

/**
 * What dialogs and drawers share. They close only by `close`, which asks for unsaved work in them, and go out of sight
 * with their screen: who comes back finds them as they were left.
 */
export function useFrame(visible: Ref<boolean>, props: () => FrameProps, onClose: () => void) {
  const opening = inject(openingKey, undefined)
  const isInView = useInView()
  const isOpen = computed(() => visible.value && !opening?.isOver.value)
  const isShown = computed(() => isOpen.value && isInView.value)
  let isAsking = false
  let isGone = false
  onScopeDispose(() => (isGone = true))
  const place: WorkPlace = {
    around: inject(workPlaceKey, undefined),
    isOpen: () => isOpen.value && !isAsking && !isGone,
  }
  provide(workPlaceKey, place)
  const isHeld = computed(() => props().saving === true && !isArriving(place))

  watch(
    isOpen,
    (open, wasOpen, onCleanup) => {
      if (open || wasOpen) ignoreSecondClick()
      if (!open || !opening) return
      opening.openFrames.value++
      // also where a `v-if` takes the frame away while it is open
      onCleanup(() => opening.openFrames.value--)
    },
    { immediate: true },
  )

  watch(
    isShown,
    (shown, _, onCleanup) => {
      if (!shown) return
      const layer = openLayer()
      const before = document.activeElement
      onCleanup(() => {
        layer.end()
        void nextTick(() => returnFocus(before))
      })
    },
    { immediate: true },
  )

  async function close() {
    const { work, mayClose } = props()
    if (isHeld.value) return stopByEscape()
    if (isAsking || !isOpen.value) return
    isAsking = true
    const isLast = opening?.openFrames.value === 1
    const isAllowed = await (mayClose ? mayClose() : mayCloseWork(work, isLast ? opening : place))
    isAsking = false
    if (!isAllowed || !isOpen.value) return
    visible.value = false
    onClose()
  }

  const kitProps = computed(() => ({
    modelValue: isShown.value,
    destroyOnClose: !isOpen.value,
    appendToBody: true,
    beforeClose: () => void close(),
  }))
  return { isOpen, isHeld, place, close, kitProps }
}

/**
 * The kit leaves nobody with the focus when the button that had it was disabled while it saved: keys would go nowhere.
 * What had it before may have gone with the row that was deleted; then the dialog below gets it.
 */
function returnFocus(before: Element | null) {
  if (document.activeElement !== document.body) return
  const below = document.querySelectorAll(
    '.el-overlay:not([class*="-leave-"], [style*="display: none"]) [tabindex="-1"]',
  )
  const next = before?.isConnected && before !== document.body ? before : [...below].at(-1)
  if (next instanceof HTMLElement) next.focus({ preventScroll: true })
}
