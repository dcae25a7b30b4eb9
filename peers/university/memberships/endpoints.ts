import { isLeader } from '../../common/organisation/access'
import { allStores } from '../../common/organisation/access'
import { staffAtWork } from '../../common/organisation/presence'
import { isWithin, momentOf } from '../../kernel/days'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { amountOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { blankVipOrder } from './records'

export const vipOrderPage = '/vipOrderList'

/** In whose name a store is a member. */
export const managerOf = (studio: Studio, storeId: number) =>
  staffAtWork(studio, { storeId }).find((clerk) => isLeader(studio, clerk))

/** Of levels and of kinds of orders. */
const codes = [1, 2, 3]

export const membershipEndpoints = [
  route('post', 'university/order/list', vipOrderPage, ({ collection, body }) => {
    const rows = collection('vipOrders')
      .all()
      .toReversed()
      .map((order) => ({ ...order, userName: collection('clerks').find(order.userId)?.name ?? '' }))
    const found = filterRows(rows, body, { account: true, type: true, status: true, vipLevel: true, orderFrom: true })
    const inPeriod = found.filter(({ createTime }) => isWithin(createTime, body.startDate, body.endDate))
    return ok(pageOf(inPeriod, body, 'list'))
  }),
  route('get', 'manager/order/storeList', vipOrderPage, (call) =>
    ok(
      allStores(call).flatMap(({ id: storeId, name: storeName }) => {
        const manager = managerOf(call, storeId)
        return manager ? { storeId, storeName, userId: manager.id, account: manager.account } : []
      }),
    ),
  ),
  route('post', 'manager/order/save', vipOrderPage, ({ collection, body }) => {
    const form = saveForm(body, blankVipOrder)
    const amount = amountOf(form.amount)
    const payTime = momentOf(form.payTime)
    const manager = collection('clerks').find(form.userId)
    if (!manager) return refuse('该门店不存在或已删除')
    const isKnown = [form.vipLevel, form.type].every((code) => codes.includes(Number(code)))
    if (!isKnown || !payTime || amount === undefined) return refuse('请填写完整的订单')
    collection('vipOrders').insert({
      ...form,
      amount,
      payTime,
      account: manager.account,
      orderFrom: 0,
      status: 1,
      createTime: momentText(),
    })
    return ok(null, '保存成功')
  }),
]
