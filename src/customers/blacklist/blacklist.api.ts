import { marketing } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export interface BlockForm {
  name: string
  phone: string
  remark: string
}

export interface BlockedCustomer extends BlockForm {
  id: number
  createTime: string
}

export interface BlacklistQuery {
  nameOrPhone: string
  minTime: string
  maxTime: string
}

interface BlacklistReply {
  data?: Page<BlockedCustomer, 'list'>
  isPermission?: { blacklistAdd?: unknown; blacklistDelete?: unknown }
}

const path = '/renren-fast/blacklist/'
/** Only 500 refuses here. */
const blacklist = marketing.with({ okCode: [0, 1, 10] })

const send = (query: Partial<BlacklistQuery & PageRequest>) =>
  blacklist.post<BlacklistReply>(`${path}getAllBlackList`, query, { whole: true })

/** What the user may do comes with the list when it is asked for as a whole; with a page of it, not every time. */
export const loadRights = async () =>
  mapData(await send({}), ({ isPermission }) => ({
    mayAdd: !!isPermission?.blacklistAdd,
    mayRemove: !!isPermission?.blacklistDelete,
  }))

export const loadBlacklist = async (query: BlacklistQuery & PageRequest) =>
  mapData(await send(query), (reply) => ({
    content: reply.data?.list ?? [],
    totalElements: reply.data?.total ?? 0,
  }))
export const blockCustomer = (form: BlockForm) => blacklist.post(`${path}addCustomer`, form)
export const unblockCustomers = (ids: number[]) => blacklist.post(`${path}delCustomer`, { ids })
