import { crmApi } from '@/common/apis'
import type { Customer } from './customer'

export const loadCustomer = (customerId: number | string, quiet = false) =>
  crmApi.get<Customer>(`/customer/detail/${encodeURIComponent(customerId)}`, undefined, { quiet })

export type StateField = 'mobileStatus' | 'wechatStatus'

/** How the last call or chat went. */
export const markState = (customerId: number, field: StateField, stateId: number) =>
  crmApi.post('/customer/updateCommunicateStatus', { customerId, [field]: stateId })
