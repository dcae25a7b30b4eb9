import { nextTick, shallowRef } from 'vue'

/**
 * What pops up at a cell costs far more than the cell: it is made only once the pointer, the focus or a click has come to
 * the element with the `listeners`, which is its `place` from then on.
 *
 *     const { place, listeners } = useLatePopup()
 *
 *     <button type="button" v-on="listeners">…</button>
 *     <el-popover v-if="place" virtual-triggering :virtual-ref="place" trigger="click">…</el-popover>
 */
export function useLatePopup() {
  const place = shallowRef<HTMLElement>()
  async function reach(event: Event) {
    if (place.value) return
    const element = event.currentTarget as HTMLElement
    place.value = element
    await nextTick()
    element.dispatchEvent(new MouseEvent(event.type)) // the popup has missed what it was made for
  }
  return { place, listeners: { mouseenter: reach, focus: reach, click: reach } }
}
