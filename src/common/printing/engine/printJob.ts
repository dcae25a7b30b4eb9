import { kindsOf, styleElement } from '../blocks/styles'
import { sheetWidth, voucherPage, type Paper } from '../papers'
import { itemByItem } from './itemByItem'
import { Items, mm } from './items'
import type { Box, PrintCall } from './printService'

/** All that the print service is told of a sheet's copy, which has to be laid out. */
export const printJob = (copy: HTMLElement, paper: Paper, printer: string): PrintCall[] => [
  ...(paper === 'a4' ? onA4(copy) : onVoucher(copy)),
  ['SET_PRINTER_INDEX', printer],
  ['SET_PRINT_COPIES', 1],
]

/** Shrunk where it wouldn't fit one form. */
function onVoucher(copy: HTMLElement): PrintCall[] {
  const { width, height } = voucherPage()
  return [
    ['PRINT_INITA', 0, 0, mm(width), mm(height), '凭证打印'],
    ['SET_PRINT_PAGESIZE', 1, mm(width), mm(height), 'CreateCustomPage'],
    ...inOnePiece(copy, ['6mm', '6mm', mm(sheetWidth('voucher')), 'BottomMargin:5mm']),
    ['SET_PRINT_MODE', 'FULL_WIDTH_FOR_OVERFLOW', true],
    ['SET_PRINT_MODE', 'FULL_HEIGHT_FOR_OVERFLOW', true],
  ]
}

function onA4(copy: HTMLElement): PrintCall[] {
  const needsPlacing = copy.querySelector('.print-image, .print-two-row')
  return [
    ['PRINT_INITA', '', '', '', '', 'A4打印'],
    ['SET_PRINT_PAGESIZE', 1, 0, 0, 'A4'],
    ['SET_PRINT_MODE', 'POS_BASEON_PAPER', true],
    ...(needsPlacing ? itemByItem(copy) : inOnePiece(copy, ['9mm', '5mm', '200mm', 'BottomMargin:8mm'])),
  ]
}

function inOnePiece(copy: HTMLElement, box: Box) {
  const kinds = [...copy.children].map(kindsOf)
  const styles = styleElement(kinds[0]?.length ? [...new Set(kinds.flat())] : undefined)
  const items = new Items()
  // the service draws no border around an empty cell
  items.html(box, styles + copy.outerHTML.replaceAll('</td>', '&nbsp;</td>'), { Offset2Top: '-5mm' })
  return items.calls
}
