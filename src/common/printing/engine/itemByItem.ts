import { measureText } from '@/core/helpers/measureText'
import { kindsOf, styleElement, type BlockKind } from '../blocks/styles'
import { alignments, inMm, Items, margin, mm, pageHeight, px, renderedHeight, textOf, usableHeight } from './items'
import { placeTable } from './placeTable'

/** Lays a sheet out on A4 as single texts, lines and pictures, with page breaks of its own. */
export function itemByItem(copy: HTMLElement) {
  const items = new Items()
  for (const block of copy.children) {
    const [kind] = kindsOf(block)
    if (block.matches('.print-two-main')) placePage(items, block)
    else if (kind) placers[kind](items, block)
  }
  return items.calls
}

const placers: Record<BlockKind, (items: Items, block: Element) => void> = {
  'print-title-header': placeTitle,
  'print-table-title': placeHeading,
  'print-table-content': (items, block) => block.querySelectorAll('table').forEach((table) => placeTable(items, table)),
  'print-text_content': placeText,
  print_bottom_footer: placeFooter,
}

/** The service's letters run wider than the page's. */
const widened = (width: number) => width + Math.floor(width / 3)

/** In millimetres: no heading is the last thing on its page. */
const headingWithRow = 20

function placePage(items: Items, block: Element) {
  if (items.y !== margin) items.newPage()
  items.html([mm(4 * margin), '5mm', '200mm', `BottomMargin:${mm(margin)}`], styleElement() + block.outerHTML)
  items.y += renderedHeight(block)
}

function placeTitle(items: Items, block: Element) {
  const { textHeight } = measureText(textOf(block), '14pt')
  items.text([mm(3 * margin), '5mm', 'RightMargin:5mm', px(textHeight)], textOf(block), {
    FontName: '隶书',
    FontSize: 14,
    Bold: 1,
    FontColor: 'rgb(0, 0, 0)',
    Alignment: alignments.centre,
  })
  items.advance(2 * margin + inMm(textHeight))
}

function placeHeading(items: Items, block: Element) {
  items.makeRoom(headingWithRow)
  const heights = [...block.children].map((side) => {
    const isRight = side.matches('.right-table-title')
    const text = [...side.childNodes]
      .map((part) => part.textContent?.trim())
      .filter(Boolean)
      .join('  ')
    const { textHeight } = measureText(text, '12pt', '100mm')
    items.text([mm(items.y + 3), isRight ? '105mm' : '5mm', '100.8mm', px(textHeight)], text, {
      Bold: 1,
      FontSize: 12,
      ...(isRight && { Alignment: alignments.right }),
    })
    return inMm(textHeight)
  })
  items.advance(3 + Math.max(0, ...heights))
}

function placeText(items: Items, block: Element) {
  const label = textOf(block.querySelector('.print-text-title'))
  const body = textOf(block.querySelector('.print-text'))
  const labelSize = measureText(label, '11pt', '210mm')
  const labelWidth = px(widened(labelSize.textWidth))
  const labelHeight = labelSize.textHeight * 0.8
  const bodyHeight = measureText(body, '10pt', '168mm').textHeight * 0.95
  const height = Math.max(labelHeight, bodyHeight)
  items.makeRoom(inMm(height) + 3)

  const top = items.y + 2
  const labelTop = top + (bodyHeight > 0 ? inMm(bodyHeight - labelHeight) : 0)
  items.text([mm(labelTop), '5mm', labelWidth, px(labelHeight)], label, { FontSize: 11 })
  items.text([mm(top), labelWidth, 'RightMargin:5mm', px(bodyHeight)], body, { FontSize: 10 })
  items.across(top + inMm(height - 1), labelWidth, items.goesOnAtTop)
  items.advance(inMm(height) + 3)
}

const footerTitleRoom = 10

function placeFooter(items: Items, block: Element) {
  // in one piece where it can be, so that nobody signs a page without the text
  const notes = block.querySelector('.left_bottom_main')
  items.makeRoom(footerTitleRoom + (notes ? heightOfNotes(notes) : 0))
  items.y += 2
  for (const part of block.children) {
    if (part.matches('.print_bottom_title')) placeFooterTitle(items, part)
    else if (part.matches('.left_bottom_main')) placeNotes(items, part)
    else if (part.matches('.right_bottom_qm')) placeSignatures(items, part)
  }
}

function placeFooterTitle(items: Items, title: Element) {
  const { textHeight } = measureText(textOf(title), '13pt')
  const style = { TextNeatRow: true, FontSize: 13, Bold: 1 } as const
  items.text([mm(items.y), '5mm', '200mm', px(textHeight)], textOf(title), style)
  items.advance(inMm(textHeight))
}

function heightOfNotes(notes: Element) {
  const { textHeight } = measureText(textOf(notes), '10pt', '140mm', 1)
  // notes of many short lines take more room than their letters
  return Math.max(inMm(Math.max(220, textHeight)), renderedHeight(notes))
}

function placeNotes(items: Items, notes: Element) {
  const height = heightOfNotes(notes)
  const { y } = items
  const room = y + height > usableHeight ? pageHeight - y - 2 * margin : height
  items.html([mm(y), '5mm', '140mm', mm(room)], styleElement(['print_bottom_footer']) + notes.outerHTML, {
    FontSize: 10,
    Offset2Top: mm(2 * margin - y),
  })
  items.advance(height)
}

/** Beside the notes, which have been placed. */
function placeSignatures(items: Items, block: Element) {
  const seal = block.querySelector<HTMLImageElement>('.print-seal img')
  const sealStyle = { Stretch: 2, TransColor: '#ffffff', LinkedItem: -1 } as const
  if (seal) items.picture(['-35mm', mm(210 - inMm(480)), '150px', '150px'], seal, sealStyle)

  const rows = block.querySelectorAll('.qm_row')
  const height = Math.ceil(inMm(40 * rows.length))
  const pitch = height / rows.length
  // where the notes have just run onto a new page, there is no room above their end
  let top = Math.max(2 * margin, Math.ceil(items.y) - height - 20)
  for (const row of rows) {
    const { textWidth, textHeight } = measureText(textOf(row), '10pt')
    const width = widened(textWidth)
    const style = { TextNeatRow: true, FontSize: 10 } as const
    items.text([mm(top + inMm(40 - textHeight)), '144mm', px(width), '40px'], textOf(row), style)
    items.across(top + pitch, mm(Math.ceil(144 + inMm(width))))
    const signature = row.querySelector('img')
    if (signature) {
      const { offsetWidth: across, offsetHeight: along } = signature
      const left = 144 + inMm(width + 20)
      const turned = { Stretch: 1, Angle: 90 } as const
      items.picture([mm(top + inMm(across)), mm(left), px(0.8 * across), px(0.8 * along)], signature, turned)
    }
    top += pitch
  }
}
