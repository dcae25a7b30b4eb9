import { useEventListener, useRafFn } from '@vueuse/core'
import { shallowRef, type Ref } from 'vue'
import type { Box } from './wallLayout'

/** A press that moves no further is a click. */
const slack = 8
/** Near the upper and lower edge the wall scrolls, by so many pixels a millisecond, and faster beyond them. */
const edge = 25
const speed = 0.2

/** The rectangle that is dragged over `tiles`, which lie in `scroller`. */
export function useRectangle(
  scroller: Readonly<Ref<HTMLElement | null>>,
  tiles: Readonly<Ref<HTMLElement | null>>,
  take: (area: Box) => void,
) {
  const rectangle = shallowRef<Box>()
  let start: { x: number; y: number } | undefined
  let pointer = { clientX: 0, clientY: 0 }

  function place() {
    const { left, top } = tiles.value!.getBoundingClientRect()
    return { x: pointer.clientX - left, y: pointer.clientY - top }
  }

  function stretch() {
    if (!start) return
    const { x, y } = place()
    if (!rectangle.value && Math.abs(x - start.x) <= slack && Math.abs(y - start.y) <= slack) return
    const [left, right] = [Math.min(x, start.x), Math.max(x, start.x)]
    rectangle.value = { left, right, top: Math.min(y, start.y), bottom: Math.max(y, start.y) }
  }

  const scrolling = useRafFn(
    ({ delta }) => {
      if (!rectangle.value) return
      const { top, bottom } = scroller.value!.getBoundingClientRect()
      const depth = Math.max(0, pointer.clientY - (bottom - edge)) - Math.max(0, top + edge - pointer.clientY)
      if (!depth) return
      scroller.value!.scrollTop += Math.sign(depth) * Math.max(1, Math.abs(depth) / edge) * speed * delta
      stretch()
    },
    { immediate: false },
  )

  function begin(event: MouseEvent) {
    pointer = event
    start = place()
    scrolling.resume()
  }

  function end() {
    if (rectangle.value) take(rectangle.value)
    start = rectangle.value = undefined
    scrolling.pause()
  }

  useEventListener('mousemove', (event) => {
    pointer = event
    stretch()
  })
  useEventListener(scroller, 'scroll', stretch, { passive: true })
  useEventListener(['mouseup', 'blur'], end)
  return { rectangle, begin }
}
