import { groupOrderSystem } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'

export const leadSources = codeTable([
  { code: 'WGWBM', text: '微官网报名' },
  { code: 'WGWSQ', text: '微官网授权' },
])

/** Somebody who signed up on the store's site, or let it read their phone. */
export interface SiteLead {
  id: number
  customerId: number
  createTime: string
  /** Whoever only let the site read their phone may have none. */
  customerName: string | null
  customerMobile: string
  sourceType: string
  customerWeChatNumber: string
  predictShootTime: string
  clerkName: string
  remark: string
}

export interface LeadQuery {
  keyWords: string
  startTime: string
  endTime: string
  storeId: number
  sourceCodes: string[] | null
}
type PagedQuery = LeadQuery & PageRequest<'rows'>

/** The service reads the page under two names. */
const bodyOf = (query: PagedQuery) => ({ ...query, pageNumber: query.pageNum })

export const loadLeads = (query: PagedQuery) =>
  groupOrderSystem.post<Page<SiteLead, 'rows'>>(
    `websiteOffer/getMicroReport?pageNum=${query.pageNum}&pageSize=${query.pageSize}`,
    bodyOf(query),
  )

export const deleteLead = (id: number) => groupOrderSystem.post('websiteOffer/delWebsiteApply', { id })

export const exportLeads = (query: PagedQuery) =>
  groupOrderSystem.post<Blob>('websiteOffer/export', bodyOf(query), { responseType: 'blob' })
