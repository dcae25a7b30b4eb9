import { computed, inject, onActivated, onDeactivated, ref, type InjectionKey, type Ref } from 'vue'
import type { WorkPlace } from '../unsavedWork'

/** One opening of an awaited dialog, as the frames in it see it. */
export interface Opening extends WorkPlace {
  /** The screen that opened it is in view. */
  isInView: Readonly<Ref<boolean>>
  /** The dialog has been answered, and its frames go. */
  isOver: Ref<boolean>
  /** When the last one closes, it ends without an answer. */
  openFrames: Ref<number>
}

export const openingKey: InjectionKey<Opening> = Symbol('opening')

/** False while the component's screen is kept behind another one. */
export function useInView() {
  const opening = inject(openingKey, undefined)
  const isActive = ref(true)
  onActivated(() => (isActive.value = true))
  onDeactivated(() => (isActive.value = false))
  return computed(() => isActive.value && (opening?.isInView.value ?? true))
}
