import { omit } from '@/core/helpers/omit'
import { callApi, get, post, crmApi } from '@/core/request'
import type { Customer } from '../customer'
import { bodyOf, type CustomerDraft } from '../customer-form/customerDraft'

export const loadCustomer = (customerId: number | string, quiet = false) =>
  callApi<Customer>(crmApi, get(`/customer/detail/${encodeURIComponent(customerId)}`), { quiet })

/** Saves the form whole. */
export const updateCustomer = ({ customerId, activityOrderId }: Customer, draft: CustomerDraft, more: object) =>
  callApi(
    crmApi,
    post('/customer/update', { customerId, activityOrderId, ...omit(bodyOf(draft), 'sourceStoreId'), ...more }),
  )

export const savePhoneState = (customerId: number, mobileStatus: number) =>
  callApi(crmApi, post('/customer/updateCommunicateStatus', { customerId, mobileStatus }))
