import type { CustomColumn } from '@/core/grid'

export interface DayTable {
  /** The board's rows, by column code. */
  rows: readonly object[]
  /** The board's print columns, the hidden ones too. */
  columns: readonly Pick<CustomColumn, 'columnCode' | 'columnName' | 'columnStatus'>[]
  /** The board's view. */
  searchType: number | string
  /** "2026-05-01" */
  day: string
}

type Cell = (value: string, field: (code: string) => string) => string

const named =
  (...texts: string[]): Cell =>
  (code) =>
    (code && texts[Number(code)]) || ''
const day: Cell = (moment) => moment.slice(0, 10)
const appointment =
  (endField: string): Cell =>
  (start, field) => {
    if (!start) return ''
    const end = field(endField)
    const time = end ? `${start.slice(0, 16)}-${end.slice(11, 16)}` : start
    return field('week') ? `${time}\n(${field('week')})` : time
  }

const cells: Partial<Record<string, Cell>> = {
  orderType: named('儿童', '婚纱', '孕妇', '写真', '服务', '爱婴'),
  photographerStatus: named('未拍摄', '已拍摄', '拍摄中'),
  beginnerStatus: named('未初修', '已初修'),
  selectStatus: named('未选片', '已选片', '选片中'),
  refinerStatus: named('未精修', '已精修'),
  designerStatus: named('未设计', '已设计'),
  customerBirthday: day,
  spouseBirthday: day,
  marryDate: day,
  photographerStartDate: appointment('photographerEndDate'),
  selectStartDate: appointment('selectEndDate'),
  lookRefinerStartDate: appointment('lookRefinerEndDate'),
  lookDesignerStartDate: appointment('lookDesignerEndDate'),
  clothNum: (count) => (count === '0' ? '' : count),
  isUseSchedule: named('否', '是'),
  isUrgent: (code) => (code === '1' ? '是' : '否'),
  urgentDate: (moment) => moment.slice(0, 10) || '-',
}

const viewWords = ['拍照', '选片', '看板', '取件']

/** Who comes on one day. */
export function dayTable({ rows, columns, searchType, day }: DayTable) {
  const printed = columns.filter(({ columnStatus }) => columnStatus === 1)
  return {
    title: `${day.slice(5, 7)}月${day.slice(8, 10)}日${viewWords[Number(searchType)] ?? ''}顾客服务表`,
    headings: printed.map(({ columnName }) => columnName),
    rows: rows.map((row) => {
      const field = (code: string) => String(row[code as keyof object] ?? '')
      return printed.map(({ columnCode }) => cells[columnCode]?.(field(columnCode), field) ?? field(columnCode))
    }),
  }
}
