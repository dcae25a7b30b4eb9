import { own } from '../common/organisation/access'
import { maskPhones } from '../common/organisation/phones'
import type { Page } from '../common/page'
import { dayAfter, isWithin } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import type { Studio } from '../kernel/records'
import { spreadsheet } from '../kernel/spreadsheet'
import { inTurn } from './demoPeople'
import { ownerOf } from './statuses'

const sources = { WGWBM: '微官网报名', WGWSQ: '微官网授权' }

/** A customer's sign-up on the store's site. */
interface SiteLead {
  id: number
  storeId: number
  customerId: number
  createTime: string
  sourceType: keyof typeof sources
  predictShootTime: string
  remark: string
}

declare module '../kernel/records' {
  interface RecordKinds {
    siteLeads: SiteLead
  }
}

const needs = '/siteLeads'
export const siteLeadsPage: Page = {
  directory: '客资',
  name: '微官网客资',
  url: needs,
  roles: ['前台', '网销'],
  buttons: { delete: '删除' },
}

const wishes = ['想了解周末档期', '', '希望下午联系', '想看外景样片', '']

export function seedSiteLeads({ collection }: Studio) {
  for (const [turn, { id, storeId, createTime }] of collection('customers').all().entries()) {
    if (turn % 3) continue
    const hasSignedUp = turn % 9 !== 0
    collection('siteLeads').insert({
      storeId,
      customerId: id,
      createTime,
      sourceType: hasSignedUp ? 'WGWBM' : 'WGWSQ',
      predictShootTime: hasSignedUp ? dayAfter(5 + turn) : '',
      remark: hasSignedUp ? inTurn(wishes, turn) : '',
    })
  }
}

function findLeads(call: Call) {
  const { collection, store, body } = call
  const rows = collection('siteLeads')
    .where({ storeId: store.id })
    .flatMap((lead) => {
      const customer = collection('customers').find(lead.customerId)
      if (!customer) return []
      const { name: customerName, mobile: customerMobile, wechatNumber: customerWeChatNumber } = customer
      const clerkName = collection('clerks').find(ownerOf(customer) || customer.exploiterId)?.name ?? ''
      return { ...lead, customerName, customerMobile, customerWeChatNumber, clerkName }
    })
    .filter(({ predictShootTime }) => isWithin(predictShootTime, body.startTime, body.endTime))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime))
  const found = filterRows(rows, body, {
    keyWords: (row, text: string) => mentions(text, row.customerMobile, row.customerWeChatNumber),
    sourceCodes: 'sourceType',
  })
  return maskPhones(call, found, 'customerMobile')
}

const exportLeads = (call: Call) =>
  spreadsheet([
    ['创建时间', '客户昵称', '客户电话', '客户来源', '微信号', '预计拍摄时间', '所属员工', '备注'],
    ...findLeads(call).map((row) => [
      row.createTime,
      row.customerName,
      row.customerMobile,
      sources[row.sourceType],
      row.customerWeChatNumber,
      row.predictShootTime,
      row.clerkName,
      row.remark,
    ]),
  ])

function removeLead(call: Call) {
  const lead = own(call, 'siteLeads', call.body.id)
  if (!lead) return refuse('该记录已被删除')
  call.collection('siteLeads').remove(lead.id)
  return ok()
}

export const siteLeadEndpoints = [
  route('post', 'websiteOffer/getMicroReport', needs, (call) => ok(pageOf(findLeads(call), call.body, 'rows'))),
  route('post', 'websiteOffer/export', needs, exportLeads),
  route('post', 'websiteOffer/delWebsiteApply', 'siteLeads_delete', removeLead),
]
