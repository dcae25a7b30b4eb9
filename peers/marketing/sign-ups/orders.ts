import { salesStates } from '../../../facts/marketing'
import { invitesFriends } from '../../common/marketing/activities'
import type { SignUp } from '../../common/marketing/signUps'
import { own } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { ok, okWith, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { spreadsheet } from '../../kernel/spreadsheet'
import { activityList } from '../menu'
import { faultOf, goneSignUp, rename } from './changeSignUp'
import { findOrders } from './conditions'
import { signUpRow } from './signUpRow'

function orderActivity(call: Call) {
  const activity = own(call, 'activities', call.query.activityId)
  return activity && !invitesFriends(activity.activityType) ? activity : undefined
}

/** Answers are known by their place in the form. */
const entryId = ({ id }: Readonly<SignUp>, place: number) => `${id}-${place}`
const entryRows = (call: Call<unknown>, signUp: Readonly<SignUp>) =>
  signUp.entries.map(({ columnName, columnText }, place) => ({
    id: entryId(signUp, place),
    orderId: signUp.id,
    columnName,
    columnText: columnName === '手机号码' ? phoneFor(call, columnText) : columnText,
  }))
/** The page leaves empty texts out. */
type SentEntry = Partial<ReturnType<typeof entryRows>[number]>

function saveEntries(call: Call<SentEntry[]>) {
  const rows = Array.isArray(call.body) ? call.body : []
  const signUp = own(call, 'signUps', rows[0]?.orderId)
  if (!signUp) return goneSignUp
  const sent = new Map(rows.map(({ id, columnText = '' }) => [String(id), String(columnText).trim()]))
  const entries = signUp.entries.map(({ columnName, columnText }, place) => ({
    columnName,
    columnText: sent.get(entryId(signUp, place)) ?? columnText,
  }))
  const textOf = (title: string) => entries.find(({ columnName }) => columnName === title)?.columnText
  const [name = signUp.name, phone = signUp.phone] = [textOf('姓名'), textOf('手机号码')]
  const fault = faultOf(call, signUp, name, phone)
  if (fault) return refuse(fault)
  rename(call, call.collection('signUps').patch(signUp.id, { entries })!, name, phone)
  return ok()
}

/** The orders of activities in which customers buy something. */
export const orderEndpoints = [
  route('get', 'app/activityinfo/list', activityList, (call) => {
    const activity = orderActivity(call)
    const { list, total } = pageOf(activity ? findOrders(call, activity, call.query) : [], call.query, 'list')
    return okWith(null, { list: { list: list.map((signUp) => signUpRow(call, signUp)), totalCount: total } })
  }),
  route('get', 'app/activityinfo/detail/:id', activityList, (call) => {
    const signUp = own(call, 'signUps', call.params.id)
    return signUp ? okWith(null, { detailList: entryRows(call, signUp) }) : goneSignUp
  }),
  route('get', 'generator/orderinfo/export', activityList, (call) => {
    const activity = orderActivity(call)
    const orders = activity ? findOrders(call, activity, { salesStatus: call.query.salesStatus ?? '' }) : []
    return spreadsheet([
      ['姓名', '手机号', '下单时间', '付款金额', '推广人', '核销状态', '报名信息'],
      ...orders.map((order) => {
        const { detailName, detailPhone, createTime, payMoney, inviterName, salesStatus } = signUpRow(call, order)
        const answers = order.entries.slice(2).map(({ columnName, columnText }) => `${columnName}：${columnText}`)
        return [
          detailName,
          detailPhone,
          createTime,
          payMoney,
          inviterName,
          salesStatus ? '已核销' : '未核销',
          answers.join('；'),
        ]
      }),
    ])
  }),
]

/** Of the open platform, since it answers 1 for success. The code stands on the customer's page. */
export const redeemEndpoint = route('post', 'renren-fast/app/activityinfo/salesUpdate', activityList, (call) => {
  const order = own(call, 'signUps', call.body.id)
  if (!order) return goneSignUp
  if (order.salesStatus) return refuse('该订单已经核销过了')
  if (!order.salesNum || order.salesNum !== String(call.body.salesNum ?? '').trim()) return refuse('核销码不正确')
  call.collection('signUps').patch(order.id, { salesStatus: salesStates.redeemed })
  return ok()
})

/** Of the order service. */
export const entriesEndpoint = route('post', 'sorvane/activity/updateList', activityList, saveEntries)
