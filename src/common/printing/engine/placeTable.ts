import { measureText } from '@/core/helpers/measureText'
import { styleElement } from '../blocks/styles'
import {
  alignments,
  inMm,
  leftEdge,
  margin,
  mm,
  pageHeight,
  px,
  renderedHeight,
  rightEdge,
  textOf,
  usableHeight,
  type Items,
} from './items'

/** In millimetres; its top is where the items have come to. */
interface CellBox {
  left: number
  width: number
  height: number
}

/** Whole millimetres for cells of these shares in per cent; those without one get an even part, the last one the rest. */
export function cellWidths(shares: number[]) {
  const whole = rightEdge - leftEdge
  const count = shares.length
  const even = (place: number) => Math.floor(whole / count) + Number(place < whole % count)
  const widths = shares
    .slice(0, -1)
    .map((share, place) => Math.ceil((Number(share.toFixed(2)) * whole) / 100) || even(place))
  return [...widths, widths.reduce((rest, width) => rest - width, whole)]
}

const shareOf = ({ style }: HTMLElement) => (style.width.endsWith('%') ? Number.parseFloat(style.width) : 0)

export function placeTable(items: Items, table: HTMLTableElement) {
  for (const [line, row] of [...table.rows].entries()) {
    const beginsPage = items.makeRoom(uncutHeight(row))
    if (beginsPage || line === 0) items.across(items.y)
    const cells = [...row.cells]
    const widths = cellWidths(cells.map(shareOf))
    const height = Math.max(renderedHeight(row), heightOfPictures(items.y, row))
    let left = leftEdge
    for (const [place, cell] of cells.entries()) {
      placeContent(items, cell, { left, width: widths[place]!, height })
      placeBorder(items, left, height)
      left += widths[place]!
    }
    placeBorder(items, rightEdge, height)
    items.advance(height)
    items.across(items.y)
  }
}

/** A picture's margin, which has to fit its page with it. */
const belowPicture = inMm(6)

/** What has to stay on one page: all of a row, but of one with pictures only as far as their first line. */
function uncutHeight(row: Element) {
  const pictures = [...row.querySelectorAll('.td-img-content')].map((picture) => picture.getBoundingClientRect())
  if (!pictures.length) return renderedHeight(row)
  const firstLine = pictures.filter(({ top }) => top === pictures[0]!.top)
  return inMm(Math.max(...firstLine.map(({ bottom }) => bottom)) - row.getBoundingClientRect().top) + belowPicture
}

/** Pictures aren't cut: a line of them that doesn't fit moves to the next page whole, and its row grows by the gap. */
function heightOfPictures(y: number, row: Element) {
  const rowTop = row.getBoundingClientRect().top
  let pages = 0
  /** From a place in the row to its place on the page. */
  let shift = y
  for (const picture of row.querySelectorAll('.td-img-content')) {
    const top = inMm(picture.getBoundingClientRect().top - rowTop)
    if (shift + top + renderedHeight(picture) + belowPicture <= usableHeight) continue
    pages++
    shift = margin - top
  }
  const end = shift + renderedHeight(row)
  return pages && pages * usableHeight + end - 2 * margin - y
}

/** Places run on: a page's height further down is the next page. */
function placeBorder(items: Items, left: number, height: number) {
  const end = items.y + height
  items.down(left, items.y, Math.min(end, usableHeight))
  const pages = Math.ceil(end / usableHeight)
  for (let page = 1; page < pages; page++) {
    const top = page * pageHeight
    if (page < pages - 1) items.down(left, top + margin, top + pageHeight - margin)
    else items.down(left, top + 2 * margin, top + 2 * margin + (end % usableHeight))
  }
}

function alignmentOf(side: string) {
  if (side === 'center') return alignments.centre
  return side === 'left' ? alignments.left : alignments.right
}

function placeContent(items: Items, cell: HTMLElement, { left, width, height }: CellBox) {
  const { y } = items
  const blocks = [...cell.children].filter((child) => child.matches('div'))

  // in one item: as several they would lie on each other
  const running = [...cell.childNodes]
    .filter((node) => node.nodeName !== 'DIV')
    .map(({ textContent }) => textContent)
    .join('')
    .trim()
  const side = cell.style.textAlign || 'center'
  const indent = Number(side !== 'center')
  const { textHeight } = measureText(running, '9pt', mm(width))
  const top = y + (height - 0.8 * inMm(textHeight)) / 2
  items.text([mm(top), mm(left + indent), mm(width - indent), px(textHeight)], running, {
    TextNeatRow: true,
    FontSize: 9,
    Alignment: alignmentOf(side),
  })

  let stacked = 0
  for (const block of blocks) {
    if (block.matches('.td-img-title, .printe-img-content')) {
      const room = y + height > usableHeight ? usableHeight - y : height
      const html = styleElement(['print-table-content']) + block.outerHTML
      items.html([mm(y), mm(left + 1), mm(width - 2), mm(room)], html, items.goesOnAtTop)
      continue
    }
    const text = textOf(block)
    const isAlone = blocks.length === 1
    const above = isAlone ? (height - inMm(measureText(text, '9pt', mm(width - 1)).textHeight) + 2) / 2 : stacked
    const room = isAlone ? height : renderedHeight(block)
    items.text([mm(y + above), mm(left + 1), mm(width - 1), mm(room)], text, {
      Alignment: alignments.left,
      FontSize: 9,
      TextNeatRow: true,
      ItemType: 4,
      ...items.goesOnAtTop,
    })
    stacked += room
  }
}
