import {
  defaultRangeExtractor,
  observeElementRect,
  useVirtualizer,
  type Range,
  type Rect,
  type Virtualizer,
} from '@tanstack/vue-virtual'
import { useEventListener } from '@vueuse/core'
import { computed, onActivated, shallowRef, type Ref, type VNode } from 'vue'
import type { RowKey } from './useRowKeys'

type Rows = Virtualizer<HTMLElement, HTMLElement>

/** The place of the row in which an event happened. */
export function rowIndexAt({ target }: Event) {
  const line = (target as Element).closest<HTMLElement>('.grid-row')
  return line ? Number(line.dataset.index) : -1
}

/** While another tab is shown nothing has a height, and the grid keeps the rows that it showed. */
const observeShownRect = (rows: Rows, changed: (rect: Rect) => void) =>
  observeElementRect(rows, (rect) => rect.height && changed(rect))

/** Only what the browser reports by itself: asking a new row for its height would lay out the page for each. */
function reportedHeight(line: HTMLElement, entry: ResizeObserverEntry | undefined, rows: Rows) {
  const index = rows.indexFromElement(line)
  const known = rows.measurementsCache[index]?.size ?? rows.options.estimateSize(index)
  return entry?.borderBoxSize[0]?.blockSize || known
}

/** The rows in view of the grid's `box`, each as high as its cells need, and the room that the others take. */
export function useRowsInView(
  box: Ref<HTMLElement | null>,
  keys: Ref<RowKey[]>,
  heights: () => { row: number; head: number; foot: number },
) {
  /** The row that had the focus last stays drawn, so that a field in it keeps its text when it is scrolled away. */
  const held = shallowRef<RowKey>()
  useEventListener(box, 'focusin', (event) => (held.value = keys.value[rowIndexAt(event)] ?? held.value))

  const getItemKey = computed(() => {
    const all = keys.value
    return (index: number) => all[index]!
  })
  const virtualizer = useVirtualizer<HTMLElement, HTMLElement>(
    computed(() => {
      const { row, head, foot } = heights()
      const heldIndex = held.value === undefined ? -1 : keys.value.indexOf(held.value)
      return {
        count: keys.value.length,
        getItemKey: getItemKey.value,
        estimateSize: () => row,
        measureElement: reportedHeight,
        getScrollElement: () => box.value,
        initialRect: { width: 0, height: window.innerHeight },
        observeElementRect: observeShownRect,
        paddingStart: head,
        scrollPaddingStart: head,
        scrollPaddingEnd: foot,
        overscan: 4,
        rangeExtractor(range: Range) {
          const indexes = defaultRangeExtractor(range)
          return heldIndex < 0 || indexes.includes(heldIndex) ? indexes : [...indexes, heldIndex].sort((a, b) => a - b)
        },
      }
    }),
  )

  const drawn = computed(() => {
    const items = virtualizer.value.getVirtualItems().filter(({ index }) => index < keys.value.length)
    return items.map(({ index, start }, place) => ({
      index,
      key: keys.value[index]!,
      gapAbove: start - (items[place - 1]?.end ?? heights().head),
    }))
  })
  const height = computed(() => (keys.value.length ? virtualizer.value.getTotalSize() - heights().head : 0))

  // The browser forgets how far a box was scrolled when it leaves the page.
  let scrolled = { left: 0, top: 0 }
  const remember = () => (scrolled = { left: box.value!.scrollLeft, top: box.value!.scrollTop })
  useEventListener(box, 'scroll', remember, { passive: true })
  onActivated(() => box.value?.scrollTo(scrolled))

  return {
    drawn,
    height,
    held,
    measure: ({ el }: VNode) => virtualizer.value.measureElement(el as HTMLElement),
    /** Lets go of rows that have left the page. */
    release: () => virtualizer.value.measureElement(null),
    scrollToRow: (index: number) => virtualizer.value.scrollToIndex(index),
    scrollToTop() {
      scrolled.top = 0
      held.value = undefined
      if (!virtualizer.value.scrollOffset) return
      virtualizer.value.scrollOffset = 0 // at once, or the new rows would first be drawn where the old ones stood
      if (box.value) box.value.scrollTop = 0
    },
  }
}
