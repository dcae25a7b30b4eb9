import { marketingExports, marketing } from '@/common/apis'
import { keptColumns } from '@/common/columns'
import { signedInUser } from '@/common/session'
import type { ShareItem, ShareResult, StoreKind } from '@/common/sharing'
import type { Page, PageRequest } from '@/core/blocks'
import type { ColumnKeeper } from '@/core/grid'
import { mapData, type CallResult } from '@/core/request'
import type { ActivityRow } from './activity'

export interface ActivityQuery {
  /** A title, or a customer's phone. */
  shareTitle: string
  clerkIdList: number[]
  /** 1 when it was made, 2 when it runs. */
  dateType: number | ''
  startTime: string
  endTime: string
  activityTypeList: number[]
  activityStatus: string[]
}

/** What all activities of the store have brought. */
export interface Totals {
  activityVisit: number
  activityYesterdayVisit: number
  byShareNum: number
  yesterDayByShareNum: number
  signUp: number
  yesterDaySignUp: number
  paidAmount: number
  yesterDayPaidAmount: number
}

interface ListReply {
  amountData?: Totals
  PageData?: Page<ActivityRow, 'list'>
}

export interface ActivityPage extends Page<ActivityRow> {
  totals: Totals | undefined
}

/** The service leaves out what it has nothing new to say about: there, what was shown `before` holds. */
export const loadActivities = async (
  { activityStatus, ...query }: ActivityQuery & PageRequest,
  before?: ActivityPage,
): Promise<CallResult<ActivityPage>> =>
  mapData(
    await marketing.post<ListReply>('/renren-fast/jia/activity/findList', {
      ...query,
      activityTime: query.startTime ? [query.startTime, query.endTime] : undefined,
      activityType: query.activityTypeList[0],
      activityStatus: activityStatus.join(',') || null,
    }),
    (reply) => ({
      ...(reply?.PageData
        ? { content: reply.PageData.list ?? [], totalElements: reply.PageData.total }
        : { content: before?.content ?? [], totalElements: before?.totalElements ?? 0 }),
      totals: reply?.amountData ?? before?.totals,
    }),
  )

/** Everybody who has made an activity. */
export const loadCreators = () => marketing.get<{ id: number; name: string }[]>('/renren-fast/jia/activity/getCreator')

export const switchStatistics = (id: number) => marketing.get(`/renren-fast/jia/activity/isStatistics/${id}`)

export const deleteActivity = (id: number) =>
  marketing.get(`renren-fast/app/activityinfo/delete/${id}`, undefined, { okCode: 1 })

/** The marketing service keeps the columns of this one list. */
export const activityColumns: ColumnKeeper = {
  load: keptColumns('marketing', () => marketing.get('/renren-fast/jia/activity/activityIsHide')),
  save: (_, columns) => marketing.post('/renren-fast/jia/activity/updateActivityIsHide', columns),
}

/** The sign-ups of one kind as a spreadsheet: those of the given activities, or of all. */
export const exportSignUps = (activityType: number, activityIds: number[]) =>
  marketingExports.get<Blob>(`/renren-fast/export/order/${activityType}`, undefined, {
    params: { activityType, activityIds: activityIds.join() },
    responseType: 'blob',
  })

export async function shareActivities(storeKinds: StoreKind[], items: ShareItem[]): Promise<ShareResult | undefined> {
  const ids = items.map(({ id }) => id)
  const result = await marketing.post<ShareResult>('/renren-fast/jia/activity/share', { storeKinds, ids })
  return result.ok ? result.data : undefined
}

/** The service writes the day before in two ways. */
type Yesterday<Name extends string> = Partial<Record<`yesterday${Name}` | `yesterDay${Name}`, number>>
interface FiguresReply
  extends
    Yesterday<'StoreVisit'>,
    Yesterday<'ByShareNum'>,
    Yesterday<'OrderPayNum'>,
    Yesterday<'DirectSaleNum'>,
    Yesterday<'ReferralNum'> {
  storeVisit: number
  todayStoreVisit: number
  byShareNum: number
  todayByShareNum: number
  orderPayNum: number
  todayOrderPayNum: number
  directSaleNum: number
  todayDirectSaleNum: number
  referralNum: number
  todayReferralNum: number
  datas?: StaffFigures[] | null
}

export interface StaffFigures {
  clerkName: string
  browseCount: number
  enrollCount: number
  directSaleNum: number
  referralNum: number
  amount: number
}

/** What an activity has brought, in all and by each of the staff whose name holds a text. */
export async function loadFigures(activityId: number, clerkName: string) {
  const { storeId } = signedInUser()
  const query = { clerkName: encodeURIComponent(clerkName), activityId, storeId }
  return mapData(await marketing.get<FiguresReply>('renren-fast/app/activityinfo/activityMsg', query), (reply) => ({
    list: reply.datas ?? [],
    visits: [reply.storeVisit, reply.todayStoreVisit, reply.yesterdayStoreVisit ?? reply.yesterDayStoreVisit],
    shares: [reply.byShareNum, reply.todayByShareNum, reply.yesterdayByShareNum ?? reply.yesterDayByShareNum],
    signUps: [reply.orderPayNum, reply.todayOrderPayNum, reply.yesterdayOrderPayNum ?? reply.yesterDayOrderPayNum],
    direct: [
      reply.directSaleNum,
      reply.todayDirectSaleNum,
      reply.yesterdayDirectSaleNum ?? reply.yesterDayDirectSaleNum,
    ],
    referred: [reply.referralNum, reply.todayReferralNum, reply.yesterdayReferralNum ?? reply.yesterDayReferralNum],
  }))
}
