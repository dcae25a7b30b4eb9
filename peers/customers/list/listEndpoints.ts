import { customerListColumns } from '../../../facts/columns/customers'
import type { Customer } from '../../../src/customers/customer'
import { allowed } from '../../common/organisation/access'
import { atWork } from '../../common/organisation/presence'
import { ok, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { cents, sumOf, yuan } from '../../kernel/money'
import { spreadsheet } from '../../kernel/spreadsheet'
import { channelTreeOf, crmStaffOf } from '../choiceEndpoints'
import { crmSetupOf } from '../crmSetup'
import { customerRow, orderFiguresOf, viewerOf, type CustomerRow } from '../customerRow'
import { customersPage } from '../menu'
import { staffTreeOf } from '../staffTree'
import { secondStatuses } from '../statuses'
import { customersNow } from '../withStatus'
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

type StaffField = 'exploiterId' | 'purificationId' | 'netSalesId' | 'clerkId'

/** Who has left and still stands with customers, who are searched by the name to be given to somebody else. */
function leaversOf(call: Call, ...fields: StaffField[]) {
  const listed = customersNow(call).filter(({ storeId, seasTime }) => storeId === call.store.id && !seasTime)
  const ids = new Set(listed.flatMap((customer) => fields.map((field) => customer[field])))
  return [...ids]
    .flatMap((id) => call.collection('clerks').find(id) ?? [])
    .filter((clerk) => !atWork(call, clerk.id))
    .map(({ id, name }) => ({ clerkId: id, clerkName: `${name}（已离开）` }))
}

/** The organisation with a branch of those who have left, if there are any. */
function searchedStaff(call: Call) {
  const tree = staffTreeOf(call, call.store.id, call.clerk)
  const leavers = leaversOf(call, 'exploiterId', 'purificationId', 'netSalesId', 'clerkId')
  const subList = leavers.map(({ clerkId, clerkName }) => ({ id: clerkId, name: clerkName, type: 2, subList: null }))
  return subList.length ? [...tree, { id: -1, name: '已离开', type: 1, subList }] : tree
}

function searchChoicesOf(call: Call) {
  const { collection, store } = call
  const storeId = store.id
  const staff = (userType: number, field: StaffField) => [
    ...crmStaffOf(call, storeId, userType),
    ...leaversOf(call, field),
  ]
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
    channelList: channelTreeOf(call, storeId, crmSetupOf(call, storeId).hideClosedChannels ? { status: 1 } : {}),
    organizationList: searchedStaff(call),
    intentionList: [...letters].map(([id, name]) => ({ id, name })).toSorted((one, other) => one.id - other.id),
    exploiterList: staff(1, 'exploiterId'),
    purificationList: staff(2, 'purificationId'),
    netSalesList: staff(3, 'netSalesId'),
    salesList: staff(4, 'clerkId'),
    mobileStatusList: states(1),
    wechatStatusList: states(2),
  }
}

const listed = (call: Call) => sortCustomers(call, findCustomers(call, call.body), call.body)

export const listEndpoints = [
  route('get', 'customer/tab/list', customersPage, () => ok(tabs)),
  route('get', 'customer/secondStatus/list/:tabId', customersPage, ({ params }) => {
    const code = tabs.find(({ id }) => id === Number(params.tabId))?.statusCode
    const ofTab = secondStatuses.filter(({ firstStatusCode }) => code === 'ALL' || firstStatusCode === code)
    return ok(ofTab.map(({ id, statusCode, statusName }) => ({ id, statusCode, statusName })))
  }),
  route('get', 'customer/searchParams', [customersPage, '/customerSettings'], (call) => ok(searchChoicesOf(call))),

  route('post', 'customer/list', customersPage, (call) => {
    const page = pageOf(listed(call), call.body)
    const viewer = viewerOf(call)
    return ok({
      ...page,
      content: page.content.map((customer) => customerRow(call, customer, viewer)) satisfies Customer[],
    })
  }),
  // everybody's home page shows these; who has no list of customers doesn't search them by counting either
  route('post', 'customer/tab/count', 'everybody', (call) => {
    const { dateType, monthType } = call.body
    const customers = findCustomers(call, allowed(call, customersPage) ? call.body : { dateType, monthType })
    const counts = Object.fromEntries(tabs.map(({ statusCode }) => [statusCode, 0]))
    for (const { firstStatusCode } of customers) counts[firstStatusCode]!++
    return ok({ ...counts, ALL: customers.length })
  }),
  route('post', 'customer/count', customersPage, (call) => {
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
