import { watchEffect } from 'vue'

/** Has the frame and its dialogs keep an edge of the window free for as long as a notice stands there. */
export function useRoom(edge: '--room-below' | '--room-right', size: number, isNeeded: () => boolean) {
  const { style } = document.documentElement
  watchEffect((onCleanup) => {
    if (!isNeeded()) return
    style.setProperty(edge, `${size}px`)
    onCleanup(() => style.removeProperty(edge))
  })
}
