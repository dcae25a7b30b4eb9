import { useMediaQuery } from '@vueuse/core'
import { computed } from 'vue'
import type { CrewList } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { booksOnSlots } from '@/common/slots'
import { useGridColumns, type ColumnSource, type GridColumn } from '@/core/grid'
import type { SpotBooking } from './spotBooking'

/** The staff lists by the codes of their columns. */
export const crewColumns = {
  photographer: 'photographerClerks',
  photoAssistant: 'photoAssistantClerks',
  dresser: 'dresserClerks',
  dresserAssistant: 'dresserAssistantClerks',
  guidance: 'guidanceClerks',
  guidanceAssistant: 'guidanceAssistantClerks',
  selectner: 'selectClerks',
  inviter: 'inviteClerks',
} as const satisfies Record<string, CrewList>

type Code =
  | keyof typeof crewColumns
  | 'actions'
  | 'growNum'
  | 'photographerStatus'
  | 'scenicName'
  | 'scenicType'
  | 'storeName'
  | 'photographerStartDate'
  | 'teamName'
  | 'studioName'
  | 'remark'
  | 'isUseSchedule'
type Column = GridColumn<SpotBooking, Code>

const columnTypes = { shooting: 87, homeVisit: 88 }

const usualTitles: Partial<Record<Code, string>> = {
  photographerStatus: '拍摄状态',
  scenicName: '景点',
  scenicType: '景点类别',
  storeName: '门店',
  photographerStartDate: '拍摄预约时间',
  photographer: '摄影师',
  photoAssistant: '摄影师助理',
  dresser: '化妆师',
  dresserAssistant: '化妆师助理',
  guidance: '引导师',
  guidanceAssistant: '引导师助理',
  remark: '备注',
  isUseSchedule: '档期是否占用',
}

export function useSpotBookingColumns(kind: keyof typeof columnTypes): ColumnSource<SpotBooking, Code> {
  const arranged = useGridColumns<SpotBooking, object, Code>({
    columnType: columnTypes[kind],
    first: [{ field: 'growNum', title: '拍摄次数', width: 72, align: 'center' }],
    actions: 116,
    usual: usualTitles,
  })
  /** The time stands below its day then, or most of the staff would be out of sight. */
  const isNarrow = useMediaQuery('(max-width: 1200px)')
  const bookingWidth = () => (isNarrow.value ? 150 : 270)
  const leastWidths = (): Partial<Record<string, number>> => ({
    photographerStatus: 84,
    scenicType: 90,
    scenicName: 120,
    storeName: 190,
    photographerStartDate: booksOnSlots(kind) || signedInUser().storeGroupId ? bookingWidth() : 210,
    teamName: 130,
    address: 180,
    remark: 180,
  })

  /** A column without a control shows the spot's field of that name. */
  const filled = (column: Column): Column => ({
    ...column,
    minWidth: leastWidths()[column.field ?? ''] ?? 98,
    formatter: ({ row }) => Reflect.get({ ...row.stored, ...row.form, ...row.form.spot }, column.field ?? ''),
  })

  const columns = computed(() =>
    arranged.columns
      .filter(({ field }) => field !== 'storeName' || signedInUser().storeGroupId)
      .map((column) => (column.field ? filled(column) : column)),
  )

  return {
    get columns() {
      return columns.value
    },
    resize: arranged.resize,
  }
}
