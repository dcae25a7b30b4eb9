import type { OrderSource, RevenueRow, StoreCustomers, customerSources } from '../../../src/reports/stores/stores.api'
import type { Area } from '../../common/area'
import { liveRoundsOf } from '../../common/orders/records'
import { storesOf } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { heldOnCards, orderBalance } from '../../common/payments/balances'
import { isByCard } from '../../common/payments/returns'
import { leadLines, ownLeads, type LeadLine } from '../../figures/leads'
import { incomeOf, moneyLines, sumsByKind } from '../../figures/money'
import { isIn, periodOf, withClosed } from '../../figures/query'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, groupBy, pageOf } from '../../kernel/lists'
import { yuan } from '../../kernel/money'

const pages = { revenue: '/storeRevenue', customers: '/storeCustomers', orderSources: '/orderSources' }

/** The stores of the group that the user may look into, as far as they are asked for. */
const askedBranches = (call: Call) =>
  filterRows(storesOf(call, call.clerk), call.body, { storeId: 'id', province: true, city: true, country: true })

function revenueOf(call: Call, { id, name }: Readonly<Store>): RevenueRow {
  const lines = filterRows(moneyLines(call, new Set([id]), periodOf(call.body)), call.body, {
    payMethodId: ({ flow }, methodId) => String(flow.payMethodId) === String(methodId),
  })
  const sums = sumsByKind(lines)
  return {
    storeName: name,
    paidAmount: yuan(incomeOf(call, lines)),
    earnestMoney: yuan(sums.earnest),
    addPickPrice: yuan(sums.rest),
    peaMory: yuan(sums.addOn),
    totalAmount: yuan(sums.earlyRecharge + sums.addOnRecharge),
    consumpAmount: yuan(sums.cardPayment - sums.cardReturn),
    balance: heldOnCards(call, id),
  }
}

type Source = (typeof customerSources)[number]
const sources: Source[] = ['营销活动', 'Sorvane门店', '老客户', '新客户', '意向客户', '医院', '学校', '其他']

/** A customer counts under one source. */
function sourceOf({ customer, channel, orders }: LeadLine): Source {
  const name = channel?.channelName ?? ''
  if (customer.activityOrderId || name === '营销活动') return '营销活动'
  const partner = (['医院', '学校'] as const).find((kind) => name.includes(kind))
  if (partner) return partner
  if (name === '微官网' || orders.some(({ isSorvaneStore }) => isSorvaneStore === 1)) return 'Sorvane门店'
  if (orders.length > 1 || name.startsWith('老客')) return '老客户'
  if (customer.firstStatusCode === 'USELESS') return '其他'
  if (!orders.length || customer.isOrderReserved) return '意向客户'
  return '新客户'
}

function customersOf(call: Call, { id, name }: Readonly<Store>): StoreCustomers {
  const period = periodOf(call.body)
  const leads = ownLeads(call, new Set([id])).filter(({ customer }) => isIn(period, customer.createTime))
  const found = groupBy(leads, sourceOf)
  return {
    storeName: name,
    customerNum: leads.length,
    customerChannelList: sources.map((source) => ({ channelName: source, Num: found.get(source)?.length ?? 0 })),
  }
}

/** What came in through the store's own site, and what its staff have entered. */
function orderSources(call: Call): OrderSource[] {
  const period = periodOf(call.body)
  const branches = askedBranches(call).map(({ id }) => id)
  const leads = leadLines(call, withClosed(call, branches))
  const found = leads.flatMap((lead) =>
    lead.orders.filter(({ createTime }) => isIn(period, createTime)).map((order) => ({ order, lead })),
  )
  return [1, 2].map((isSorvaneStore) => {
    const own = found.filter(({ order }) => (order.isSorvaneStore === 1 ? 1 : 2) === isSorvaneStore)
    const count = (meets: (one: (typeof own)[number]) => boolean) => own.filter(meets).length
    const customers = groupBy([...new Set(own.map(({ lead }) => lead))], sourceOf)
    return {
      isSorvaneStore,
      xiaoOrderNum: own.length,
      systemLuRu: count(({ order }) => order.isSorvaneStore !== 1),
      sorvaneYuyue: count(({ order }) => order.isSorvaneStore === 1),
      memberAccount: count(({ order }) => call.collection('flows').where({ orderId: order.id }).some(isByCard)),
      arrars: count(({ order }) => {
        const rounds = liveRoundsOf(call, order.id).map(({ growNum }) => growNum)
        return Number(orderBalance(call, order.id, rounds).arrears) > 0
      }),
      channelNameList: [...customers].map(([channelName, { length: num }]) => ({ channelName, num })),
    }
  })
}

/** Stores side by side. */
export const storeReports: Area = {
  name: 'storeReports',
  menu: [
    { directory: '报表', name: '门店营收', url: pages.revenue, roles: ['财务'] },
    { directory: '报表', name: '客户统计', url: pages.customers, roles: ['财务'] },
    { directory: '报表', name: '订单来源', url: pages.orderSources, roles: ['财务'] },
  ],
  endpoints: {
    storeApi: [
      route('get', 'sorvane/store', Object.values(pages), (call) =>
        ok({
          branchData: storesOf(call, call.clerk).map(({ id, name }) => ({ branchStoreId: id, branchStoreName: name })),
        }),
      ),
      route('post', 'sorvane/Report/1', pages.revenue, (call) => {
        const page = pageOf(askedBranches(call), call.body)
        return ok({ ...page, content: page.content.map((store) => revenueOf(call, store)) })
      }),
      route('post', 'sorvane/Report/selectCustomer', pages.customers, (call) => {
        const { content, ...page } = pageOf(askedBranches(call), call.body)
        return ok({ jsonList: content.map((store) => customersOf(call, store)), page })
      }),
      route('post', 'sorvane/Report/selectOrder', pages.orderSources, (call) => ok(orderSources(call))),
    ],
  },
}
