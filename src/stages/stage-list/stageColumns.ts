import { cloudStates } from '@/common/image-server'
import {
  lookStates,
  orderCells,
  serviceKinds,
  stageIs,
  withSorting,
  productionStates,
  type OrderRow,
} from '@/common/order-lists'
import { codeTable } from '@/core/blocks'
import { codeColumn, type ColumnKinds } from '@/core/grid'
import type { Stage, StageRow } from '../stages'

const schemeStates = codeTable([
  { code: '0', text: '未确版' },
  { code: '1', text: '已确版' },
  { code: '2', text: '被驳回' },
])

/** What stage lists are searched by beyond other lists of orders. */
export const stageSearch = () => ({
  orderTypes: [] as number[],
  pushYunStatuss: [] as number[],
  photoSchemeStatus: [] as string[],
  lookRefinerStatuss: [] as string[],
  lookDesignerStatuss: [] as string[],
  orderArrangeStatus: '',
  isNotRepaire: '',
  isArrangeclerk: '',
  createStartTime: '',
  createEndTime: '',
})

export const stageFilters = {
  orderType: { options: serviceKinds.options, field: 'orderTypes' },
  pushYunStatus: { options: cloudStates.options, field: 'pushYunStatuss' },
  photoSchemeStatus: { options: schemeStates.options, field: 'photoSchemeStatus' },
  lookRefinerStatus: { options: lookStates.options, field: 'lookRefinerStatuss' },
  lookDesignerStatus: { options: lookStates.options, field: 'lookDesignerStatuss' },
} as const

// prettier-ignore
const sortedDates = [
  'photographerDate', 'photographerUploadDate', 'beginnerUploadDate', 'selectDate', 'selectStartDate', 'selectFinishDate',
  'refinerUploadDate', 'designerUploadDate', 'predictSendedTime', 'sendedTime', 'backTime', 'postTime', 'bookingPickUp',
  'takedTime',
]

/** The columns of appointments, which show another field of the row. */
type SlotColumn = `${'select' | 'lookRefiner' | 'lookDesigner'}StartDate`

export const slotCells: ColumnKinds<OrderRow, SlotColumn> = {
  selectStartDate: { formatter: ({ row }) => row.selectTime },
  lookRefinerStartDate: { formatter: ({ row }) => row.lookRefinerTime },
  lookDesignerStartDate: { formatter: ({ row }) => row.lookDesignerTime },
}

/** Red once work that nobody has begun is overdue, orange on its day. `now` is the server's. */
export function dueColour(row: StageRow, { status, dueDate }: Stage, now: string) {
  const due = row[dueDate]
  if (!due || !stageIs(row[status], 'waiting')) return undefined
  if (now > due) return 'var(--danger)'
  const day = now.slice(0, 10)
  return due > `${day} 00:00:00` && due < `${day} 23:59:59` ? 'var(--warning-text)' : undefined
}

export const stageCells = (stage: Stage, now: () => string) =>
  withSorting(
    {
      ...orderCells,
      beginnerStatus: codeColumn(productionStates.beginnerStatus),
      pushYunStatus: codeColumn(cloudStates),
      photoSchemeStatus: codeColumn(schemeStates),
      ...slotCells,
      [stage.dueDate]: { cellStyle: (row: StageRow) => ({ color: dueColour(row, stage, now()) }) },
    } as ColumnKinds<StageRow, SlotColumn>,
    sortedDates,
  )
