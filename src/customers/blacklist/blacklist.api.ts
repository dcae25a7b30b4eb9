import type { Page, PageRequest } from '@/core/blocks'
import { callApi, mapData, post, openPlatform } from '@/core/request'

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
const okCode = [0, 1]

/** A page of entries. What the user may do with them comes with the first page at least. */
export const loadBlacklist = async (query: BlacklistQuery & PageRequest) =>
  mapData(
    await callApi<BlacklistReply>(openPlatform, post(`${path}getAllBlackList`, query), { okCode, whole: true }),
    ({ data, isPermission }) => ({
      content: data?.list ?? [],
      totalElements: data?.total ?? 0,
      rights: isPermission && { mayAdd: !!isPermission.blacklistAdd, mayRemove: !!isPermission.blacklistDelete },
    }),
  )
export const blockCustomer = (form: BlockForm) => callApi(openPlatform, post(`${path}addCustomer`, form), { okCode })
export const unblockCustomers = (ids: number[]) =>
  callApi(openPlatform, post(`${path}delCustomer`, { ids }), { okCode })
