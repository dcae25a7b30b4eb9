import { computed, inject, watch, type Ref } from 'vue'
import { ignoreSecondClick } from '../presses'
import { openingKey, useInView } from './opening'

export interface FrameProps {
  /** Something is being saved: the user can't close it meanwhile. */
  saving?: boolean
  /** Asked before the user closes it; it stays open unless the answer is true. */
  mayClose?: () => boolean | Promise<boolean>
}

/**
 * What dialogs and drawers share. They close only by `close`, and go out of sight with their screen: who comes back
 * finds them as they were left.
 */
export function useFrame(visible: Ref<boolean>, props: () => FrameProps, onClose: () => void) {
  const opening = inject(openingKey, undefined)
  const isInView = useInView()
  const isOpen = computed(() => visible.value && !opening?.isOver.value)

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

  let isAsking = false
  async function close() {
    const { saving, mayClose } = props()
    if (saving || isAsking || !isOpen.value) return
    if (mayClose) {
      isAsking = true
      const isAllowed = await mayClose()
      isAsking = false
      if (!isAllowed) return
    }
    visible.value = false
    onClose()
  }

  const kitProps = computed(() => ({
    modelValue: isOpen.value && isInView.value,
    destroyOnClose: !isOpen.value,
    appendToBody: true,
    beforeClose: () => void close(),
  }))
  return { isOpen, close, kitProps }
}
