import type { Box, Length, PrintCall } from './printService'

export const mm = (length: number) => `${Number(length.toFixed(2))}mm`
export const px = (length: number) => `${Number(length.toFixed(2))}px`
/** A style sheet's inch has 96 pixels on every screen. */
export const inMm = (pixels: number) => (pixels * 25.4) / 96

export const alignments = { left: 1, centre: 2, right: 3 }

/** A4, in millimetres. */
export const margin = 3
export const pageHeight = 297
export const usableHeight = pageHeight - 2 * margin
export const leftEdge = 5
export const rightEdge = 205

/** By the print service's names. */
interface ItemStyle {
  /** How far from its place the item goes on, on further pages. */
  Offset2Top?: string
  FontSize?: number
  FontName?: string
  FontColor?: string
  Bold?: 1
  Alignment?: number
  TextNeatRow?: true
  ItemType?: 4
  /** 1 fills the box, 2 keeps the picture's shape. */
  Stretch?: 1 | 2
  TransColor?: string
  /** -1: placed from the end of the item before. */
  LinkedItem?: -1
  Angle?: number
}

/** The items of a job as they are placed, and how far down the page they have come. */
export class Items {
  readonly calls: PrintCall[] = []
  y = margin

  text(box: Box, text: string, style: ItemStyle) {
    if (text) this.add(['ADD_PRINT_TEXT', ...box, text], style)
  }

  html(box: Box, html: string, style: ItemStyle = {}) {
    this.add(['ADD_PRINT_HTM', ...box, html], style)
  }

  picture(box: Box, { src }: HTMLImageElement, style: ItemStyle) {
    this.add(['ADD_PRINT_IMAGE', ...box, `<img border="0" src="${src.replaceAll('"', '%22')}">`], style)
  }

  across(top: number, from: Length = mm(leftEdge), style: ItemStyle = {}) {
    this.add(['ADD_PRINT_LINE', mm(top), from, mm(top), mm(rightEdge), 0, 1], style)
  }

  down(left: number, from: number, to: number) {
    this.add(['ADD_PRINT_LINE', mm(from), mm(left), mm(to), mm(left), 0, 1], {})
  }

  /** What begins here goes on at the top of the next page. */
  get goesOnAtTop(): ItemStyle {
    return { Offset2Top: mm(margin - this.y) }
  }

  newPage() {
    this.calls.push(['NEWPAGE'])
    this.y = margin
  }

  /** What is this high and doesn't fit any more begins the next page, unless no page would hold it. */
  makeRoom(height: number) {
    const top = 2 * margin
    if (this.y + height <= usableHeight || top + height > usableHeight) return false
    this.newPage()
    this.y = top
    return true
  }

  /** Moves down, onto further pages where this one is used up. */
  advance(by: number) {
    const y = this.y + by
    for (let page = 1; page < Math.ceil(y / usableHeight); page++) this.newPage()
    this.y = y > usableHeight ? (y % usableHeight) + 2 * margin : y
  }

  private add(item: PrintCall, style: ItemStyle) {
    this.calls.push(item)
    for (const [name, value] of Object.entries(style)) this.calls.push(['SET_PRINT_STYLEA', 0, name, value as string])
  }
}

export const renderedHeight = (element: Element) => inMm(element.getBoundingClientRect().height)
/** As it was typed: a name that loses its blanks on paper is engraved without them. */
export const textOf = (node?: Node | null) => node?.textContent?.trim() ?? ''
