import { erpApi, openPlatform } from '@/common/apis'
import { withPage, type OrderRow } from '@/common/order-lists'
import type { Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { omit } from '@/core/helpers/omit'
import { mapData } from '@/core/request'

export interface BoardRow extends OrderRow {
  /** Days in its state. */
  overDay: number | ''
  /** Days beyond the one by which it should have moved on. */
  overdue: number | null
  /** Which of the store's warnings it has run into. */
  warning?: string
  predictBackTime: string
  predictTakedTime: string
}

/** 1 yes, 0 no, empty for either. */
type Flag = number | ''
const either = '' as Flag

export const noBookingFlags = {
  isArrangeSelectDate: either,
  isArrangeLookRefinerDate: either,
  isArrangeLookDesignerDate: either,
}
export type BookingFlag = keyof typeof noBookingFlags

// prettier-ignore
export const staffColumns = [
  'clerkName', 'photographer', 'photoAssistant', 'dresser', 'dresserAssistant', 'guidance', 'guidanceAssistant',
  'beginner', 'selectner', 'refiner', 'lookRefiner', 'designer', 'lookDesigner',
] as const
type StaffIds = Record<`${(typeof staffColumns)[number]}Id`, number | ''>

export const noStatuses = () => ({
  beginnerStatus: [] as string[],
  selectStatus: [] as string[],
  refinerStatus: [] as string[],
  designerStatus: [] as string[],
  lookRefinerStatus: [] as string[],
  lookDesignerStatus: [] as string[],
})

/** `clerkType`. From 7 on the board numbers them otherwise than the other lists. */
export const boardRoles = [
  { value: 0, label: '接单人' },
  { value: 1, label: '摄影师' },
  { value: 4, label: '初修师' },
  { value: 5, label: '选片师' },
  { value: 6, label: '精修师' },
  { value: 7, label: '精修看版师' },
  { value: 8, label: '设计师' },
  { value: 9, label: '设计看版师' },
  { value: 10, label: '取件师' },
  { value: 11, label: '发件师' },
]

/** `isArrangeclerk` of the search for rounds whose next work nobody was given. */
export const withoutStaff = 0

export const blankBoardQuery = () => ({
  columnIndex: 1,
  ...noBookingFlags,
  queryText: '',
  isArrears: either,
  isRephoto: either,
  isRefund: either,
  isOverTime: either,
  isHistoryOrder: 0,
  isArrangeclerk: either,
  statuss: [] as number[],
  clerkType: 0,
  clerkIds: [] as number[],
  timeType: 1,
  startTime: '',
  endTime: '',
  timeType2: 1,
  startTime2: '',
  endTime2: '',
  timeType3: 1,
  month3: '',
  timeType4: 1,
  startTime4: '',
  endTime4: '',
  serviceTypeId: '' as number | '',
  channelIds: [] as number[],
  ...(Object.fromEntries(staffColumns.map((column) => [`${column}Id`, ''])) as StaffIds),
  ...noStatuses(),
  sort: [] as SortOrder,
})
export type BoardQuery = ReturnType<typeof blankBoardQuery> & {
  seryIds?: number[]
  isUrgent?: string
  postType?: number
}

/** The column settings of this type say which states have a tab. */
export const stateTabsType = 48

export const loadBoardSettings = () => openPlatform.post('sorvane/store/setting/getSettingInfo')

/** The range of the planned date also goes out in one piece. */
const asSent = (query: BoardQuery) => ({
  ...withPage(query),
  Datevalue: query.startTime ? [query.startTime, query.endTime] : null,
})

export const loadBoardRows = (query: BoardQuery) => erpApi.post<Page<BoardRow>>('/process/getOrderList', asSent(query))

/** A count tells what a click on its tab will list, and that click takes the status filters off. */
const count = <Counts>(path: string, query: BoardQuery) =>
  erpApi.anyCode.post<Counts | null>(path, asSent({ ...query, ...noStatuses() }), { quiet: true })

/** By `columnIndex`, with both halves of every state. */
export const countStates = (query: BoardQuery) =>
  count<Partial<Record<number, number>>>('/process/getOrderListCount', { ...query, ...noBookingFlags })

/** By the value of the booking flag; the service names the booked half first. */
export const countHalves = async (query: BoardQuery) =>
  mapData(await count<object>('/process/getOrderListChildCount', query), (reply): Partial<Record<number, number>> => {
    const [booked, notBooked] = Object.values(reply ?? {}) as number[]
    return { 1: booked, 0: notBooked }
  })

export const exportBoard = (query: BoardQuery) =>
  erpApi.post<string>('/process/exportList', { ...omit(asSent(query), 'sort'), seryName: query.seryIds ?? [] })
