import { erpApi, storeApi } from '@/common/apis'
import { anyTime, daysBack, sentRange, type Chips } from '@/common/reports'
import { codeTable, type PageRequest } from '@/core/blocks'
import { periods } from '@/core/helpers/dates'
import { loadJournal } from '../journal.api'

export const dayChips = {
  week: periods.sevenDays,
  month: periods.thirtyDays,
} satisfies Chips

export const statementKinds = codeTable({
  byDay: { code: 0, text: '日财务报表' },
  byMonth: { code: 1, text: '月财务报表' },
  byYear: { code: 2, text: '年财务报表' },
})

export const blankQuery = () => ({
  storeId: '' as number | '',
  /** 0 entered in the store, 1 from online. */
  isSorvaneStore: '' as number | '',
  payMethod: '',
  type: '' as number | '',
  period: anyTime(),
})
export type StatementQuery = ReturnType<typeof blankQuery>

export function bodyOf({ period, ...fields }: StatementQuery & Partial<PageRequest>) {
  const days = daysBack(period, dayChips)
  return { ...fields, ...sentRange(period), day: days ? String(days) : '' }
}

/** Without `storeIds` the journal's service answers with a statement. */
export const loadStatement = (query: StatementQuery) => loadJournal(bodyOf(query))

/** All rows, as a job of the export page. */
export const exportStatement = (query: StatementQuery) =>
  erpApi.post('/sorvane/flowReport/exportCapital', { ...bodyOf(query), pageNumber: 1, pageSize: 99999 })

export interface Store {
  id: number
  storeName: string
}
export const loadStores = () => storeApi.anyCode.get<Store[] | null>('sorvane/store/listByMasterStore')
