import type { GridColumn } from '../column'

export const headLineHeight = 40
/** No column can be dragged narrower. */
export const narrowest = 40
const usualMinWidth = 80

/** A column as the grid draws it. */
export interface PlacedColumn<Row = never> extends Omit<GridColumn<Row, string>, 'field'> {
  id: string
  /** Where it starts, and how wide it is. */
  x: number
  px: number
  class: string
  style: string
}

/** The room of columns that are out of view. */
export interface Gap {
  id: string
  gap: number
}

export const widthOf = (columns: { px: number }[]) => columns.reduce((sum, { px }) => sum + px, 0)

const sides = ['left', undefined, 'right']

/** Gives the columns `spare` pixels in all, each by its width. */
function widen(columns: { px: number }[], spare: number) {
  let rest = spare
  let before = widthOf(columns)
  for (const column of columns) {
    const share = Math.round((rest * column.px) / before)
    before -= column.px
    rest -= share
    column.px += share
  }
}

/** Of a column that is cut, its padding may show; before fixed ones at the right also what fades out there. */
const padding = 8
const fade = 16

/**
 * An amount that lost its last digits reads as a smaller one: the columns that are whole in view take the room of the next,
 * which would be cut, if that is little.
 */
function hideCut(columns: { px: number; type?: string }[], room: number) {
  let cut = room
  let whole = 0
  while (whole < columns.length && columns[whole]!.px <= cut) cut -= columns[whole++]!.px
  const growing = columns.slice(0, whole).filter(({ type }) => !type)
  if (cut <= widthOf(growing) / 4) widen(growing, cut)
}

/** The columns from left to right, as wide as the room allows; `dragged` holds the widths that the user gave them. */
export function placeColumns<Row>(
  columns: readonly GridColumn<Row, string>[],
  room: number,
  dragged: ReadonlyMap<string, number>,
): PlacedColumn<Row>[] {
  const sized = columns
    .map((column, place) => ({ ...column, id: column.field ?? column.type ?? `column${place}` }))
    .filter(({ visible }) => visible !== false)
    .toSorted((a, b) => sides.indexOf(a.fixed) - sides.indexOf(b.fixed))
    .map((column) => {
      const usual = Number(column.width) || (column.minWidth ?? usualMinWidth)
      return { ...column, usual, px: dragged.get(column.id) ?? usual }
    })

  // Fixed columns that would cover all others scroll with them, the innermost first.
  const isCovered = () => widthOf(sized.filter(({ fixed }) => fixed)) > room - usualMinWidth
  for (const column of sized.toReversed()) {
    if (room && column.fixed === 'left' && isCovered()) column.fixed = undefined
  }

  const spare = Math.floor(room - widthOf(sized))
  if (spare >= 0) {
    // Spare room goes to all that scroll; a width that was just dragged stays, unless there is no other.
    const scrolling = sized.filter(({ fixed, type }) => !fixed && !type)
    const growing = scrolling.filter(({ id }) => !dragged.has(id))
    widen(growing.length ? growing : scrolling.slice(-1), spare)
  } else {
    const moving = sized.filter(({ fixed }) => !fixed)
    // as if none were dragged: what stands before an edge under the mouse must not move
    const shown = moving.map(({ usual: px, type }) => ({ px, type }))
    const edge = sized.at(-1)?.fixed ? fade : padding
    hideCut(shown, Math.floor(room - widthOf(sized.filter(({ fixed }) => fixed)) - edge))
    for (const [place, column] of moving.entries()) column.px = dragged.get(column.id) ?? shown[place]!.px
  }

  const total = widthOf(sized)
  let end = 0
  return sized.map((column, place) => {
    const { fixed, px, align = 'left', type } = column
    const x = end
    end += px
    const isEdge = fixed && sized[fixed === 'left' ? place + 1 : place - 1]?.fixed !== fixed
    const classes = [`align-${align}`, type && `${type}-cell`, fixed && 'fixed', isEdge && `edge-${fixed}`]
    const offset = fixed ? `${fixed}:${fixed === 'left' ? x : total - end}px;` : ''
    return { ...column, x, class: classes.filter(Boolean).join(' '), style: `width:${px}px;${offset}` }
  })
}

/** The fixed columns and those between `from` and `to`; the others leave a gap on either side. */
export function columnsBetween<Row>(columns: PlacedColumn<Row>[], from: number, to: number) {
  const drawn: (PlacedColumn<Row> | Gap)[] = []
  for (const column of columns) {
    const last = drawn.at(-1)
    if (column.fixed || (column.x + column.px > from && column.x < to)) drawn.push(column)
    else if (last && 'gap' in last) last.gap += column.px
    else drawn.push({ id: column.x < from ? ' before' : ' after', gap: column.px })
  }
  return drawn
}

/** The upper line of the headings: neighbours of one group share a cell. Empty where no column has a group. */
export function groupHeadings(columns: PlacedColumn[]) {
  if (!columns.some(({ group }) => group)) return []
  const runs: PlacedColumn[][] = []
  for (const column of columns) {
    const before = runs.at(-1)?.[0]
    if (column.group && before?.group === column.group && before.fixed === column.fixed) runs.at(-1)!.push(column)
    else runs.push([column])
  }
  return runs.map((run) => {
    const { id, group, fixed, style } = run[0]!.fixed === 'right' ? run.at(-1)! : run[0]!
    return { id, group, fixed, span: run.length, style: `${style}width:${widthOf(run)}px;` }
  })
}

/** The value of a column in a row; a name with dots leads into the row's objects. */
export function valueIn(row: object, name: string): unknown {
  const step = (value: unknown, field: string) => (value as Record<string, unknown> | null | undefined)?.[field]
  return name.includes('.') ? name.split('.').reduce(step, row) : step(row, name)
}

export function textIn<Row extends object>(row: Row, { id, formatter }: Pick<PlacedColumn<Row>, 'id' | 'formatter'>) {
  const cellValue = valueIn(row, id)
  return String((formatter ? formatter({ row, cellValue }) : cellValue) ?? '')
}
