import type { CustomColumn } from '../../../src/core/keptLists'
import { activitiesOf, activityStatusOf, countedActivities, type Activity } from '../../common/marketing/activities'
import { own, allowed } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import type { Store } from '../../common/organisation/records'
import { storeFrontOf } from '../../common/organisation/storeFront'
import { shareWithKinds } from '../../common/sharing'
import { dayAfter, isWithin, momentOf, today } from '../../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, isAmong } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { spreadsheet } from '../../kernel/spreadsheet'
import { columnsOf, keepColumns } from '../../lists/columnSettings'
import { activityFigures, totalOf, type FigureLine } from '../figures'
import { activityEditors, activityList } from '../menu'
import { findOrders } from '../sign-ups/conditions'
import { signUpRow } from '../sign-ups/signUpRow'

const isOfDay = (day: string) => (line: FigureLine) => line.date === day

/** An activity as the list gives it, and the recycle bin. */
export function activityRow(call: Call<unknown>, activity: Readonly<Activity>) {
  const { id, activityType, shareTitle, shareIco, activityStime, activityEtime, userPhone, createTime } = activity
  const { visits, shares, signUps, money } = totalOf(activityFigures(call, [activity]))
  return {
    id,
    activityType,
    shareTitle,
    shareIco,
    activityStime,
    activityEtime,
    createTime,
    userPhone: phoneFor(call, userPhone),
    activityStatus: activityStatusOf(activity),
    isStatistics: activity.isStatistics,
    clerkName: call.collection('clerks').find(activity.createrId)?.name ?? '',
    storeVisit: visits,
    byShareNum: shares,
    orderPayNum: signUps,
    payAmount: money,
    permissionUpdate: Number(allowed(call, activityEditors)),
  }
}

/** `dateType` 2 is about the time in which an activity runs. */
export const activityConditions = (query: { dateType?: unknown; startTime?: unknown; endTime?: unknown }) => ({
  shareTitle: ({ shareTitle, userPhone }: Activity, text: string) => mentions(text, shareTitle, userPhone),
  clerkIdList: 'createrId' as const,
  isInTime: ({ createTime, activityStime, activityEtime }: Activity) => {
    if (Number(query.dateType) !== 2) return isWithin(createTime, query.startTime, query.endTime)
    const from = momentOf(query.startTime)
    const until = momentOf(query.endTime, '23:59:59')
    return activityEtime >= from && (!until || activityStime <= until)
  },
})

interface ListQuery {
  activityTypeList?: unknown[]
  activityStatus?: string | null
  dateType?: unknown
  startTime?: unknown
  endTime?: unknown
}

function findActivities(call: Call<ListQuery>) {
  const { body, store } = call
  const all = activitiesOf(call, store.id)
  const found = filterRows(
    all,
    { ...body, isInTime: true },
    {
      ...activityConditions(body),
      activityTypeList: 'activityType',
      activityStatus: (activity, states: unknown) => isAmong(states, activityStatusOf(activity)),
    },
  )
  const lines = activityFigures(call, countedActivities(call, store.id))
  const total = totalOf(lines)
  const yesterday = totalOf(lines.filter(isOfDay(dayAfter(-1))))
  const page = pageOf(found, body, 'list')
  return ok({
    amountData: {
      activityVisit: total.visits,
      activityYesterdayVisit: yesterday.visits,
      byShareNum: total.shares,
      yesterDayByShareNum: yesterday.shares,
      signUp: total.signUps,
      yesterDaySignUp: yesterday.signUps,
      paidAmount: total.money,
      yesterDayPaidAmount: yesterday.money,
    },
    PageData: { ...page, list: page.list.map((activity) => activityRow(call, activity)) },
  })
}

/** What one activity has brought, in all and by each of the staff; those in the recycle bin have figures too. */
function figuresOf(call: Call) {
  const { collection, query } = call
  const activity = own(call, 'activities', query.activityId)
  if (!activity) return refuse('该活动不存在或已删除')
  const lines = activityFigures(call, [activity])
  const total = totalOf(lines)
  const now = totalOf(lines.filter(isOfDay(today())))
  const before = totalOf(lines.filter(isOfDay(dayAfter(-1))))
  const staff = [...new Set(lines.map(({ clerkId }) => clerkId))]
    .map((clerkId) => ({ clerkId, clerkName: collection('clerks').find(clerkId)?.name ?? '门店' }))
    .filter(({ clerkName }) => mentions(query.clerkName, clerkName))
  return ok({
    storeVisit: total.visits,
    todayStoreVisit: now.visits,
    yesterdayStoreVisit: before.visits,
    byShareNum: total.shares,
    todayByShareNum: now.shares,
    yesterdayByShareNum: before.shares,
    orderPayNum: total.signUps,
    todayOrderPayNum: now.signUps,
    yesterdayOrderPayNum: before.signUps,
    directSaleNum: total.direct,
    todayDirectSaleNum: now.direct,
    yesterdayDirectSaleNum: before.direct,
    referralNum: total.referred,
    todayReferralNum: now.referred,
    yesterdayReferralNum: before.referred,
    datas: staff.map(({ clerkId, clerkName }) => {
      const { visits, signUps, direct, referred, money } = totalOf(lines.filter((line) => line.clerkId === clerkId))
      return {
        clerkName,
        browseCount: visits,
        enrollCount: signUps,
        directSaleNum: direct,
        referralNum: referred,
        amount: money,
      }
    }),
  })
}

function exportSignUps(call: Call) {
  const { collection, store, params, query } = call
  const ids = [query.activityIds, query.activityId].join().split(',').filter(Boolean).map(Number)
  const rows = collection('activities')
    .where({ storeId: store.id, activityType: Number(params.kind), deletedAt: '' })
    .filter(({ id }) => !ids.length || ids.includes(id))
    .flatMap((activity) => findOrders(call, activity, query))
    .map((signUp) => signUpRow(call, signUp))
  const states = ['待审核', '有效', '无效']
  return spreadsheet([
    ['活动标题', '姓名', '手机号', '报名时间', '付款金额', '推广人', '所属员工', '审核状态', '核销状态', '备注'],
    ...rows.map((row) => [
      row.shareTitle,
      row.detailName,
      row.detailPhone,
      row.createTime,
      row.payMoney,
      row.inviterName,
      row.clerkName,
      states[row.auditStatus],
      row.salesStatus ? '已核销' : '未核销',
      row.salesNote,
    ]),
  ])
}

const areForCustomer = [10, 12, 14]
/** The customer's pictures and package. */
const ofCustomer = /^(bannerInfos|originUrl|seryId|(first|last)(Origin)?Image(Url|Width|Height))$/
const withoutCustomer = (form: Fields) =>
  Object.fromEntries(Object.entries(form).filter(([name]) => !ofCustomer.test(name)))

/** The store that customers come to, as the two families of kinds call it. */
function placeOf(store: Readonly<Store>) {
  const { storeName, fullAddress, customerServerMobile: storePhone } = storeFrontOf(store)
  const listed = { storeName, storePrive: fullAddress, storePhone }
  return { storeName, storeAddress: fullAddress, storePhone, storeInfo: listed, activityStoreEntities: [listed] }
}

/** Puts activities into the stores of some kinds, without the customer that they were for. */
function share(call: Call<{ storeKinds?: unknown[]; ids?: unknown[] }>) {
  const { collection, body } = call
  const activities = (body.ids ?? []).flatMap((id) => own(call, 'activities', id) ?? [])
  const result = shareWithKinds(call, body.storeKinds, activities, (activity, target) => {
    const storeId = target.id
    const { id: _, ...copy } = activity
    if (collection('activities').where({ storeId, shareTitle: copy.shareTitle, deletedAt: '' }).length)
      return `门店已存在该活动：${copy.shareTitle}`
    const blank = { userPhone: '', preOrderId: 0, preGrowNum: 0, isShow1: '0' }
    const isForCustomer = areForCustomer.includes(copy.activityType)
    // the goods are those of the store that made it
    const kept = isForCustomer ? withoutCustomer(copy.form) : copy.form
    const form = { ...kept, ...placeOf(target), friendRightsList: [] }
    const shareIco = isForCustomer ? '' : copy.shareIco
    collection('activities').insert({ ...copy, ...blank, shareIco, form, storeId, createTime: momentText() })
  })
  return ok(result)
}

export const listEndpoints = [
  route('post', 'jia/activity/findList', activityList, findActivities),
  route('get', 'jia/activity/activityIsHide', activityList, (call) => ok(columnsOf(call, call.clerk.id, 'marketing'))),
  route<CustomColumn[]>('post', 'jia/activity/updateActivityIsHide', activityList, (call) => {
    if (!Array.isArray(call.body) || !call.body.length) return refuse('请至少保留一列')
    keepColumns(call, call.clerk.id, 'marketing', undefined, call.body)
    return ok()
  }),
  route('get', 'jia/activity/getCreator', activityList, ({ collection, store }) => {
    const ids = new Set(
      collection('activities')
        .where({ storeId: store.id })
        .map(({ createrId }) => createrId),
    )
    return ok([...ids].flatMap((id) => ({ id, name: collection('clerks').find(id)?.name ?? '' })))
  }),
  route('get', 'jia/activity/isStatistics/:id', activityList, (call) => {
    const activity = own(call, 'activities', call.params.id)
    if (!activity) return refuse('该活动不存在或已删除')
    call.collection('activities').patch(activity.id, { isStatistics: activity.isStatistics === 1 ? 0 : 1 })
    return ok()
  }),
  route('get', 'app/activityinfo/activityMsg', activityList, figuresOf),
  route('get', 'export/order/:kind', activityList, exportSignUps),
  route('post', 'jia/activity/share', activityEditors, share),
]

/** Of the open platform: unlike its neighbours among the marketing paths, it answers 1 for success. */
export const deleteEndpoint = route('get', 'renren-fast/app/activityinfo/delete/:id', activityList, (call) => {
  if (!own(call, 'activities', call.params.id)) return refuse('该活动不存在或已删除')
  call.collection('activities').patch(call.params.id, { deletedAt: momentText() })
  return ok()
})
