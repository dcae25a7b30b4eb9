import { crmApi } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { isMaskedPhone } from '@/core/helpers/texts'
import { gone, mapData, type CallResult } from '@/core/request'
import { firstStatus, type Customer, type CustomerRow } from './customer'

export async function loadCustomer(customerId: number | string, quiet = false): Promise<CallResult<Customer>> {
  const path = `/customer/detail/${encodeURIComponent(customerId)}`
  const found = await crmApi.get<Customer | null>(path, undefined, { quiet, fields: { level: 'number' } })
  if (!found.ok) return { ...found, reply: undefined }
  return found.data ? { ...found, data: found.data } : gone
}

/**
 * Whether somebody may only be looked at. Rows of lists say so, and the detail needn't: whoever doesn't stand in the list is
 * open to changes, and whoever may not have the list looks only.
 */
export async function loadIsLocked({ customerId, mobile, name, wechatNumber }: Customer): Promise<CallResult<boolean>> {
  const keyWords = [mobile, name, wechatNumber].find((text) => text && !isMaskedPhone(text))
  if (!keyWords) return { ok: true, data: false, msg: '' }
  const query = { firstStatusCode: firstStatus.all, keyWords, pageNumber: 1, pageSize: 100 }
  const found = await crmApi.post<Page<CustomerRow> | null>('/customer/list', query, { quiet: true })
  if (!found.ok && found.why === 'refused') return { ok: true, data: true, msg: '' }
  return mapData(found, (page) => page?.content?.find((row) => row.customerId === customerId)?.notEdit === true)
}

export type StateField = 'mobileStatus' | 'wechatStatus'

/** How the last call or chat went. */
export const markState = (customerId: number, field: StateField, stateId: number) =>
  crmApi.post('/customer/updateCommunicateStatus', { customerId, [field]: stateId })
