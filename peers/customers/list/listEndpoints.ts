import type { Customer } from '../../../src/customers/customer'
import { ok, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { cents, sumOf, yuan } from '../../kernel/money'
import { spreadsheet } from '../../kernel/spreadsheet'
import { staffTreeOf } from '../../common/organisation/staffTree'
import { channelTreeOf, crmStaffOf } from '../choiceEndpoints'
import { crmSetupOf } from '../choices'
import { customerRow, orderFiguresOf, viewerOf, type CustomerRow } from '../customerRow'
import { customersPage } from '../menu'
import { secondStatuses } from '../statuses'
import { customerListColumns } from './columns'
import { findCustomers } from './findCustomers'
import { sortCustomers } from './sortCustomers'

const tabs = Object.entries({
  ALL: '全部',
  FOLLOW: '待跟进',
  ALLOT: '待分配',
  AUDIT: '待审核',
  RESERVED: '已预约',
  ARRIVAL: '已到店',
  UNCERTAIN: '进店未定',
  ORDER: '已订单',
  USELESS: '无用客资',
}).map(([statusCode, statusName], index) => ({ id: index + 1, statusCode, statusName }))

function searchChoicesOf(call: Call) {
  const { collection, store } = call
  const storeId = store.id
  const states = (communicateType: number) =>
    collection('communicateStates').where({ storeId, communicateType, status: 1 })
  // each shot type describes its classes in its own words; the letters are the same
  const letters = new Map(
    collection('intentions')
      .where({ storeId })
      .map(({ intentionDegree, intentionDescribe, noDateIntention }) => [
        intentionDegree,
        noDateIntention ? '无日期' : `${intentionDescribe[0]} 类`,
      ]),
  )
  return {
    channelList: channelTreeOf(call, storeId, crmSetupOf(call, storeId).hideClosedChannels === 1 ? { status: 1 } : {}),
    organizationList: staffTreeOf(call, storeId, call.clerk),
    intentionList: [...letters].map(([id, name]) => ({ id, name })).toSorted((one, other) => one.id - other.id),
    exploiterList: crmStaffOf(call, storeId, 1),
    purificationList: crmStaffOf(call, storeId, 2),
    netSalesList: crmStaffOf(call, storeId, 3),
    salesList: crmStaffOf(call, storeId, 4),
    mobileStatusList: states(1),
    wechatStatusList: states(2),
  }
}

const listed = (call: Call) => sortCustomers(call, findCustomers(call, call.body), call.body)
const needs = customersPage

export const listEndpoints = [
  route('get', 'customer/tab/list', customersPage, () => ok(tabs)),
  route('get', 'customer/secondStatus/list/:tabId', customersPage, ({ params }) => {
    const code = tabs.find(({ id }) => id === Number(params.tabId))?.statusCode
    const ofTab = secondStatuses.filter(({ firstStatusCode }) => code === 'ALL' || firstStatusCode === code)
    return ok(ofTab.map(({ id, statusCode, statusName }) => ({ id, statusCode, statusName })))
  }),
  route('get', 'customer/searchParams', [customersPage, '/customerSettings'], (call) => ok(searchChoicesOf(call))),

  route('post', 'customer/list', needs, (call) => {
    const page = pageOf(listed(call), call.body)
    const viewer = viewerOf(call)
    return ok({
      ...page,
      content: page.content.map((customer) => customerRow(call, customer, viewer)) satisfies Customer[],
    })
  }),
  // everybody's home page shows these
  route('post', 'customer/tab/count', 'everybody', (call) => {
    const customers = findCustomers(call, call.body)
    const counts = Object.fromEntries(tabs.map(({ statusCode }) => [statusCode, 0]))
    for (const { firstStatusCode } of customers) counts[firstStatusCode]!++
    return ok({ ...counts, ALL: customers.length })
  }),
  route('post', 'customer/count', needs, (call) => {
    const orders = call.collection('orders').all()
    const buyers = new Set(orders.map(({ customerId }) => customerId))
    const figures = findCustomers(call, call.body)
      .filter(({ id }) => buyers.has(id))
      .map(({ id }) => orderFiguresOf(call, id))
    const total = (name: 'orderAmount' | 'payAmount' | 'arrears') => yuan(sumOf(figures, (own) => cents(own[name])))
    return ok({ orderAmount: total('orderAmount'), payAmount: total('payAmount'), arrears: total('arrears') })
  }),
]

const codeTexts: Partial<Record<keyof CustomerRow, string[]>> = {
  isFollow: ['新客资', '跟进中', '无跟进时间', '跟进完成'],
  validStatus: ['', '有效', '待定', '无用'],
  isArrival: ['未到店', '已到店'],
  isPregnancy: ['否', '是'],
}

export const exportEndpoint = route('post', 'crm/customer/export', 'clientResourceManage_export', (call) => {
  const viewer = viewerOf(call)
  const fields = Object.keys(customerListColumns) as (keyof typeof customerListColumns)[]
  const lines = listed(call).map((customer) => {
    const row = customerRow(call, customer, viewer)
    return fields.map((field) => codeTexts[field]?.[Number(row[field])] ?? row[field])
  })
  return spreadsheet([fields.map((field) => customerListColumns[field].columnName), ...lines])
})
