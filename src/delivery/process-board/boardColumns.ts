import { computed, type Ref } from 'vue'
import {
  dayCell,
  isServiceOrder,
  lookStates,
  orderCells,
  stageStates,
  useSearchFilters,
  withSorting,
  yesOrNo,
} from '@/common/order-lists'
import { storeDepartments } from '@/common/staff'
import { choicesOf, useOptions } from '@/core/blocks'
import type { Chosen, ColumnKinds, HeaderFilter } from '@/core/grid'
import { serviceTypes } from '../process-settings/processSettings.api'
import { staffColumns, type BoardQuery, type BoardRow } from './board.api'
import { statusColumns, type BoardState } from './boardStates'

const isOverdue = ({ overdue }: BoardRow) => Number(overdue) > 0
const slotOf = (field: 'selectTime' | 'lookRefinerTime' | 'lookDesignerTime') => ({
  formatter: ({ row }: { row: BoardRow }) => row[field],
})

const cells = {
  ...orderCells,
  overdue: {
    formatter: ({ row }) => (isOverdue(row) ? row.overdue : '-'),
    cellStyle: (row) => (isOverdue(row) ? { color: 'var(--danger)', fontWeight: 600 } : undefined),
  },
  warning: { cellStyle: () => ({ color: 'var(--warning-text)' }) },
  predictSendedTime: dayCell,
  predictBackTime: dayCell,
  predictTakedTime: dayCell,
  selectStartDate: slotOf('selectTime'),
  lookRefinerStartDate: slotOf('lookRefinerTime'),
  lookDesignerStartDate: slotOf('lookDesignerTime'),
} as ColumnKinds<BoardRow>

// prettier-ignore
export const boardCells = withSorting(cells, [
  'growNum', 'seryPrice', 'arrears', 'openOrderTime', 'overDay', 'overdue', 'marryDate', 'urgentDate',
  'photographerDate', 'photographerStartDate', 'photographerUploadDate', 'beginnerDate', 'beginnerUploadDate',
  'selectDate', 'selectPlanDate', 'selectStartDate', 'selectFinishDate', 'refinerDate', 'lookRefinerDate',
  'lookRefinerStartDate', 'designerDate', 'designerUploadDate', 'lookDesignerDate', 'lookDesignerStartDate',
  'predictSendedTime', 'predictBackTime', 'predictTakedTime',
])

const statusCodes = { ...stageStates, lookRefinerStatus: lookStates, lookDesignerStatus: lookStates }

/** The header filters in a state, by column. */
export function useBoardFilters(state: Ref<BoardState>) {
  const departments = useOptions(storeDepartments)
  const staff = () => departments.items.flatMap(({ subList }) => subList)
  const types = useOptions(serviceTypes)
  const staffFilter = (column: string) => ({
    options: () => choicesOf(staff(), 'name', 'id'),
    single: true,
    searchable: true,
    field: ([id = 0]: Chosen) => ({ [`${column}Id`]: id }),
  })
  const inAllStates = {
    ...Object.fromEntries(staffColumns.map((column) => [column, staffFilter(column)])),
    channelName: useSearchFilters().channelName,
    isUrgent: { options: yesOrNo.options, single: true, field: 'isUrgent' },
    serviceTypeName: {
      options: () =>
        choicesOf(
          types.items.filter((type) => !isServiceOrder(type)),
          'serviceName',
          'serviceId',
        ),
      single: true,
      field: 'serviceTypeId',
    },
  } satisfies Record<string, HeaderFilter<BoardQuery>>

  return computed(() => {
    const open = statusColumns.filter((column) => !state.value.settled?.includes(column))
    return {
      ...inAllStates,
      ...Object.fromEntries(open.map((field) => [field, { options: statusCodes[field].options, field }])),
    }
  })
}
