/*
 * The columns that every list begins with. A server keeps for each user how they are arranged; where it keeps none yet,
 * these stand there.
 */

import { activityColumns } from './activities'
import { capitalColumns } from './capitalAccount'
import { cashReportColumns } from './cashReports'
import type { ListColumns, StoreKind } from './columnSet'
import { customerListColumns } from './customers'
import { decisionColumns, staffColumns } from './decisions'
import { guestPaymentColumns } from './guestPayments'
import { guestColumns, sheetColumns } from './guests'
import { journalColumns } from './journal'
import { leadColumns } from './leads'
import { cardColumns } from './memberCards'
import { billingColumns } from './orderForm'
import { orderListColumns } from './orders'
import { otherIncomeColumns } from './otherIncome'
import { catalogueColumns } from './packages'
import { performanceColumns } from './performance'
import { photoControlColumns } from './photoControl'
import { pickupColumns } from './pickup'
import { pieceworkColumns } from './piecework'
import { boardColumns } from './processBoard'
import { reworkColumns } from './reworks'
import { stageColumns } from './stages'

/** By the service that keeps a list's columns and the `columnType` by which it knows the list; one list has none. */
const columnSets = {
  order: {
    ...stageColumns,
    ...orderListColumns,
    12: cardColumns,
    13: guestPaymentColumns,
    ...guestColumns,
    ...sheetColumns,
    26: journalColumns,
    ...boardColumns,
    ...pickupColumns,
    42: performanceColumns,
    ...cashReportColumns,
    ...capitalColumns,
    ...otherIncomeColumns,
    ...catalogueColumns,
    84: pieceworkColumns,
    ...billingColumns,
    ...photoControlColumns,
    89: reworkColumns,
    ...decisionColumns,
  },
  customer: { '': customerListColumns, 3: staffColumns, ...leadColumns },
  marketing: { '': activityColumns },
} satisfies Record<string, Record<string, ListColumns>>

export type ColumnService = keyof typeof columnSets

export function usualColumns(service: ColumnService, columnType: number | string | undefined, store: StoreKind) {
  const sets: Record<string, ListColumns | undefined> = columnSets[service]
  const set = sets[String(columnType ?? '')] ?? {}
  return Object.entries(typeof set === 'function' ? set(store) : set).map(([columnCode, column], sort) => ({
    columnCode,
    columnStatus: 1,
    isSortable: 0,
    sort,
    ...(typeof column === 'string' ? { columnName: column } : column),
  }))
}
