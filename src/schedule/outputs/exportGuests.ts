import { amountFields } from '@/common/order-lists'
import type { BookingKind } from '@/common/slots'
import { exportList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import type { BoardRow, Guest } from '../boards/guest'
import { guestText } from '../boards/guestText'
import type { ShownList } from './shownList'

const names: Record<BookingKind, string> = {
  homeVisit: '爱婴',
  shooting: '拍照',
  selection: '选片',
  fineLook: '精修',
  designLook: '设计',
  pickup: '取件',
  service: '服务',
}

export const fileNameOf = ({ kind, days }: ShownList) => `${names[kind]}-${[...new Set(days)].join('-')}客人详情.xlsx`

/** Saves the list as a spreadsheet. Amounts stay numbers, so that they can be added up. */
export async function exportGuests(list: ShownList) {
  const cellOf = (field: string) => (row: BoardRow) =>
    (amountFields as readonly string[]).includes(field) ? row[field as keyof Guest] : guestText(field, row, list.kind)
  const note = toast.info('正在导出列表，请稍等...', { duration: 0 })
  await exportList({
    kind: 'rows',
    fileName: fileNameOf(list),
    send: async () => ({ ok: true, data: [...list.rows], msg: '' }) as CallResult<BoardRow[]>,
    columns: [...list.columns],
    cells: Object.fromEntries(list.columns.map(({ field = '' }) => [field, cellOf(field)])),
  }).finally(note.close)
}
