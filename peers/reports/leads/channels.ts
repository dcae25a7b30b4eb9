import type { ChannelCost, ChannelRow, PeriodFigures } from '../../../src/reports/lead-analysis/channels/channels.api'
import { overviewPage } from '../../common/callers'
import { channelTreeOf } from '../../customers/choiceEndpoints'
import { channelCosts, leadSums, type LeadLine } from '../../figures/leads'
import { askedStores, cyclesOf, type Period } from '../../figures/query'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy, isAmong } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import { askedLeads, shareOf, sheetOf, sorted } from './query'

const page = '/channelAnalysis'

/** All that the lists say of some customers, and of what brought them in; `fee` is in cents. */
function rowOf(channelName: string, leads: readonly LeadLine[], period: Period, fee: number) {
  const sums = leadSums(leads, period)
  const costOf = (customers: number) => (customers ? Math.round(fee / customers) / 100 : null)
  return {
    channelName,
    ...sums,
    validRate: shareOf(sums.validCustomerNum, sums.customerNum),
    uselessRate: shareOf(sums.uselessCustomerNum, sums.customerNum),
    channelFee: yuan(fee),
    customerCost: costOf(sums.customerNum),
    validCustomerCost: costOf(sums.validCustomerNum),
    orderCustomerCost: costOf(sums.orderCustomerNum),
  }
}

/** The store's channels in their order, and all of them together. Customers without a channel have a row of their own. */
function channelRows(call: Call, period: Period) {
  const stores = askedStores(call)
  const leads = askedLeads(call)
  const costs = channelCosts(call, stores, period)
  const byChannel = groupBy(leads, ({ channel }) => channel?.id ?? 0)
  const { channelIdList } = call.body as { channelIdList?: number[] }
  const channels = [...stores]
    .flatMap((storeId) => channelTreeOf(call, storeId))
    .flatMap(({ subList }) => subList ?? [])
    .filter(({ id }) => !channelIdList?.length || isAmong(channelIdList, id))
    .filter(({ id, status }) => status || byChannel.has(id) || costs.has(id))
  const rows = channels.map(({ id, name }) => rowOf(name, byChannel.get(id) ?? [], period, costs.get(id) ?? 0))
  const strays = byChannel.get(0)
  const fee = sumOf(channels, ({ id }) => costs.get(id) ?? 0)
  return {
    rows: strays ? [...rows, rowOf('未填写', strays, period, 0)] : rows,
    total: rowOf('合计', leads, period, fee),
  }
}

/** The last row is the total. */
function listOf(call: Call) {
  const { rows, total } = channelRows(call, cyclesOf(call.body).now)
  return [...sorted(call, rows), total]
}

/** The dearest and the cheapest channel by what a customer costs. */
function extremesOf(rows: ReturnType<typeof rowOf>[], field: 'customerCost' | 'validCustomerCost'): ChannelCost[] {
  const paid = rows
    .flatMap(({ channelName, [field]: cost }) => (cost ? [{ channelName, cost }] : []))
    .toSorted((one, other) => other.cost - one.cost)
  const dearest = paid[0]
  const cheapest = paid.at(-1)
  return [
    ...(dearest ? [{ ...dearest, name: '最高' }] : []),
    ...(cheapest && cheapest !== dearest ? [{ ...cheapest, name: '最低' }] : []),
  ]
}

function periodFigures(call: Call): PeriodFigures {
  const { now, before } = cyclesOf(call.body)
  const { rows, total } = channelRows(call, now)
  const last = leadSums(askedLeads(call), before)
  return {
    cycleCustomerCountData: {
      currentCycleCustomerNum: total.customerNum,
      lastCycleCustomerNum: last.customerNum,
      currentCycleValidCustomerNum: total.validCustomerNum,
      lastCycleValidCustomerNum: last.validCustomerNum,
    },
    cycleOrderCountData: { currentCycleOrderNum: total.orderNum, lastCycleOrderNum: last.orderNum },
    cycleExtremeChannelCustomerCostData: extremesOf(rows, 'customerCost'),
    cycleExtremeChannelValidCustomerCostData: extremesOf(rows, 'validCustomerCost'),
    totalChannelFee: total.channelFee,
  }
}

/** Every list shows its own columns of the same rows. */
const lists = { customer: 51, order: 52, fee: 53, total: 54 }

export const channelEndpoints = [
  route('post', 'analyse/channel/recent', [page, overviewPage], (call) => ok(periodFigures(call))),
  ...Object.entries(lists).flatMap(([list, columnType]) => [
    route('post', `analyse/channel/list/${list}`, page, (call) => ok(listOf(call) satisfies ChannelRow[])),
    route('post', `analyse/channel/list/${list}/export`, page, (call) => sheetOf(call, columnType, listOf(call))),
  ]),
]
