import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { PickedPerson } from '@/common/staff'
import { post } from '@/core/request'

export const columnType = 84
/** No figures were kept before. */
export const firstMonth = '2022-08'

/** Of a day, or of a person. All else is named by the columns. */
export interface PieceRow {
  dateTime?: string
  clerkName?: string
  /** What the pieces bring. */
  amount?: number
}

export const views = {
  byDay: { label: '周期统计', list: 'list', file: 'export', first: { field: 'dateTime', title: '日期' } },
  byPerson: {
    label: '员工统计',
    list: 'getListByClerks',
    file: 'exportByClerks',
    first: { field: 'clerkName', title: '员工' },
  },
} as const
export type View = keyof typeof views

export const ownEntry = (): PickedPerson & { id: number } => {
  const { clerkId, clerkName, storeId } = signedInUser()
  return { id: clerkId, clerkId, clerkName, name: clerkName, storeId }
}

export const blankQuery = () => ({
  staff: [ownEntry()] as PickedPerson[],
  /** "2026-03" */
  start: '',
  end: '',
  serviceTypeId: '' as number | '',
  seryId: '' as number | '',
})
export type PieceQuery = ReturnType<typeof blankQuery>

const request = (name: string, { staff, start, end, seryId }: PieceQuery, serviceType: object) =>
  post(`/sorvane/clerk/piecework/statistics/${name}`, {
    startTime: start,
    endTime: end,
    ...serviceType,
    seryId,
    storeClerks: staff,
  })

export const loadPieces = (view: View, query: PieceQuery) =>
  erpApi.send<PieceRow[] | null>(request(views[view].list, query, { serviceTypeId: query.serviceTypeId }))

/** Answers with the file's address. Here the service calls the type of service `orderType`. */
export const exportPieces = (view: View, query: PieceQuery) =>
  erpApi.send<string>(request(views[view].file, query, { orderType: query.serviceTypeId }))
