import { useEventListener, useResizeObserver } from '@vueuse/core'
import { computed, ref, shallowReactive, watch, type Ref } from 'vue'
import type { GridColumn } from '../column'
import { columnsBetween, placeColumns } from './layout'

/** The rows are drawn anew only once in so many pixels while the grid is scrolled to the side. */
const step = 240
/** Up to so many columns are all drawn, in view or not. */
const few = 20

/** How wide the grid's `box` is: 0 until it is known. */
export function useRoom(box: Ref<HTMLElement | null>) {
  const room = ref(0)
  useResizeObserver(box, ([entry]) => {
    room.value = entry!.contentRect.width || room.value // it has no width while another tab is shown
  })
  return room
}

/** Places the columns in the `room` of the grid's `box`, and tells which of them are in view. */
export function useColumnsInView<Row>(
  box: Ref<HTMLElement | null>,
  room: Ref<number>,
  columns: Ref<readonly GridColumn<Row, string>[]>,
) {
  const dragged = shallowReactive(new Map<string, number>())
  // Another width that the columns bring anew holds over the dragged one: they are another list's, or a colleague's.
  watch(columns, (now, before) => {
    const widthIn = (all: typeof now, id: string) => all.find(({ field }) => field === id)?.width
    for (const [id, width] of dragged) {
      const given = widthIn(now, id)
      if (given !== widthIn(before, id) && Number(given) !== width) dragged.delete(id)
    }
  })
  const placed = computed(() => placeColumns(columns.value, room.value, dragged))

  // The browser takes for visible what lies below a fixed column. By the mouse, nothing may move before the click is over.
  useEventListener(box, 'focusin', ({ target }) => {
    const element = target as HTMLElement
    if (element === box.value || !element.matches(':focus-visible')) return
    element.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  })

  const steps = ref(0)
  useEventListener(box, 'scroll', () => (steps.value = Math.floor(box.value!.scrollLeft / step)), { passive: true })
  const inView = computed(() => {
    if (placed.value.length <= few || !room.value) return placed.value
    const left = steps.value * step
    return columnsBetween(placed.value, left - step / 2, left + room.value + step * 1.5)
  })

  return { placed, inView, setWidth: (id: string, width: number) => dragged.set(id, width) }
}
