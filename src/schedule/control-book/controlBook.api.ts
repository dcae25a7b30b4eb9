import { erpApi } from '@/common/apis'
import { erpColumns } from '@/common/columns'
import type { ColumnKeeper } from '@/core/grid'
import { alreadyDone } from '@/core/request'

export interface GuestQuery {
  searchType: string
  /** A text is searched for over all days: then these two are empty. */
  startDate: string
  endDate: string
  queryText: string
  /** Which store of an order `storeIds` means. */
  storeTypeId: string
  storeIds: number[]
  storeGroupIds: number[]
  storeId: number
  todayHandle: 1 | ''
  todayBirthday: 1 | ''
  province: string | number
  city: string | number
  country: string | number
  address: string
  serviceStatuss: number[]
  productIds: number[]
  photographerStatuss?: string[]
  beginnerStatuss?: string[]
  selectStatuss?: string[]
  refinerStatuss?: string[]
  designerStatuss?: string[]
  isSorvaneStores?: string[]
}

export const boardColumns: ColumnKeeper = {
  load: erpColumns.load,
  save: (columnType, customColumnList) => erpApi.post('/menu/column/saveColumns', { customColumnList, columnType }),
}

/** What the user wants to see; kinds are `searchType`s. */
export interface KeptSettings {
  monthTypes: string[]
  dayTypes: string[]
  /** 1: no empty places among the shootings. Spelt as the service does. */
  nocheduleStatua: number
}

export const loadBoardSettings = () =>
  erpApi.post<Partial<KeptSettings> | null>('/clerkSchedule/getClerkScheduleType', {}, { quiet: true })
/** Where the server keeps none, they last as long as the board. */
export const saveBoardSettings = (changed: Partial<KeptSettings>) =>
  erpApi.post('/clerkSchedule/updateClerkScheduleType', changed, { otherWay: async () => alreadyDone })

/** Every employee of a store with what that day is to them: "正常", or the name of a leave. */
export const loadDayOfStaff = (date: string, storeId: number) =>
  erpApi.post<{ clerkName?: string; dayLeaves: { leaveName: string }[] | null }[] | null>(
    '/clerkSchedule/getClerkLeaveInfos',
    { storeId, date, type: 2, clerkIds: [] },
  )
