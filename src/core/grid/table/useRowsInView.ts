import { observeElementRect, useVirtualizer, type Range, type Rect, type Virtualizer } from '@tanstack/vue-virtual'
import { useEventListener } from '@vueuse/core'
import { computed, onActivated, shallowReactive, shallowRef, type Ref, type VNode } from 'vue'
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

/** Rows come and go in batches: most frames of a scroll then have nothing to draw. */
function indexesAround({ startIndex, endIndex, count }: Range) {
  const batch = 4
  const first = Math.max(0, (Math.floor(startIndex / batch) - 1) * batch)
  const end = Math.min(count, Math.ceil((endIndex + 1 + batch / 2) / batch) * batch)
  return Array.from({ length: end - first }, (_, place) => first + place)
}

/**
 * The lines that rows are drawn in. A row keeps its own as long as it is in view; one that comes takes that of one that has
 * gone, because the browser changes texts faster than it makes and drops elements.
 */
function reusedLines() {
  let lines = new Map<RowKey, number>()
  return (shown: RowKey[]) => {
    lines = new Map(shown.flatMap((key) => (lines.has(key) ? [[key, lines.get(key)!]] : [])))
    const taken = new Set(lines.values())
    let free = 0
    for (const key of shown) {
      if (lines.has(key)) continue
      while (taken.has(free)) free++
      lines.set(key, free++)
    }
    return lines
  }
}

/** The rows in view of the grid's `box`, each as high as its cells need, and the room that the others take. */
export function useRowsInView(
  box: Ref<HTMLElement | null>,
  keys: Ref<RowKey[]>,
  heights: () => { row: number; head: number; foot: number },
) {
  // The row that had the focus last and those that were typed in stay drawn: their fields keep what isn't saved yet.
  const focused = shallowRef<RowKey>()
  const typedIn = shallowReactive(new Set<RowKey | undefined>())
  useEventListener(box, 'focusin', (event) => (focused.value = keys.value[rowIndexAt(event)] ?? focused.value))
  useEventListener(box, 'input', (event) => event instanceof InputEvent && typedIn.add(keys.value[rowIndexAt(event)]))
  const isHeld = (key: RowKey) => key === focused.value || typedIn.has(key)
  const heldIndexes = computed(() =>
    [focused.value, ...typedIn].map((key) => keys.value.indexOf(key!)).filter((index) => index >= 0),
  )

  const getItemKey = computed(() => {
    const all = keys.value
    return (index: number) => all[index]!
  })
  const virtualizer = useVirtualizer<HTMLElement, HTMLElement>(
    computed(() => {
      const { row, head, foot } = heights()
      const held = heldIndexes.value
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
        rangeExtractor: (range: Range) => [...new Set([...indexesAround(range), ...held])].sort((a, b) => a - b),
      }
    }),
  )

  const linesFor = reusedLines()
  const drawn = computed(() => {
    const items = virtualizer.value.getVirtualItems().filter(({ index }) => index < keys.value.length)
    const lines = linesFor(items.map(({ index }) => keys.value[index]!))
    return items.map(({ index, start }, place) => ({
      index,
      key: keys.value[index]!,
      line: lines.get(keys.value[index]!)!,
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
    isHeld,
    measure: ({ el }: VNode) => virtualizer.value.measureElement(el as HTMLElement),
    /** Lets go of rows that have left the page. */
    release: () => virtualizer.value.measureElement(null),
    scrollToRow: (index: number) => virtualizer.value.scrollToIndex(index),
    scrollToTop() {
      scrolled.top = 0
      focused.value = undefined
      typedIn.clear()
      if (!virtualizer.value.scrollOffset) return
      virtualizer.value.scrollOffset = 0 // at once, or the new rows would first be drawn where the old ones stood
      if (box.value) box.value.scrollTop = 0
    },
  }
}
