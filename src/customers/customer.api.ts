import { crmApi } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { isMaskedPhone } from '@/core/helpers/texts'
import { gone, type CallResult } from '@/core/request'
import { firstStatus, type Customer, type CustomerRow } from './customer'

export async function loadCustomer(customerId: number | string, quiet = false): Promise<CallResult<Customer>> {
  const path = `/customer/detail/${encodeURIComponent(customerId)}`
  const found = await crmApi.get<Customer | null>(path, undefined, { quiet, fields: { level: 'number' } })
  if (!found.ok) return { ...found, reply: undefined }
  return found.data ? { ...found, data: found.data } : gone
}

/** A customer as lists show them. Masked phones find nobody. */
export async function findRow({ customerId, mobile, name, wechatNumber }: Customer) {
  const keyWords = [mobile, name, wechatNumber].find((text) => text && !isMaskedPhone(text))
  if (!keyWords) return undefined
  const query = { firstStatusCode: firstStatus.all, keyWords, pageNumber: 1, pageSize: 100 }
  const found = await crmApi.post<Page<CustomerRow> | null>('/customer/list', query, { quiet: true })
  return found.ok ? found.data?.content?.find((row) => row.customerId === customerId) : undefined
}

export type StateField = 'mobileStatus' | 'wechatStatus'

/** How the last call or chat went. */
export const markState = (customerId: number, field: StateField, stateId: number) =>
  crmApi.post('/customer/updateCommunicateStatus', { customerId, [field]: stateId })
