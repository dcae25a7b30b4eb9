import { callApi, get, post, crmApi } from '@/core/request'
import type { Customer } from './customer'

export const loadCustomer = (customerId: number | string, quiet = false) =>
  callApi<Customer>(crmApi, get(`/customer/detail/${encodeURIComponent(customerId)}`), { quiet })

export type StateField = 'mobileStatus' | 'wechatStatus'

/** How the last call or chat went. */
export const markState = (customerId: number, field: StateField, stateId: number) =>
  callApi(crmApi, post('/customer/updateCommunicateStatus', { customerId, [field]: stateId }))
