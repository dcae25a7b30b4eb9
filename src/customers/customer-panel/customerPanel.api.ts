import { omit } from '@/core/helpers/omit'
import { callApi, get, post, requestCrmApi } from '@/core/request'
import type { Customer } from '../customer'
import { bodyOf, type CustomerDraft } from '../customer-form/customerDraft'

export const loadCustomer = (customerId: number | string, quiet = false) =>
  callApi<Customer>(requestCrmApi, get(`/customer/detail/${encodeURIComponent(customerId)}`), { quiet })

/** Saves the form whole. */
export const updateCustomer = ({ customerId, activityOrderId }: Customer, draft: CustomerDraft, more: object) =>
  callApi(
    requestCrmApi,
    post('/customer/update', { customerId, activityOrderId, ...omit(bodyOf(draft), 'sourceStoreId'), ...more }),
  )

export const savePhoneState = (customerId: number, mobileStatus: number) =>
  callApi(requestCrmApi, post('/customer/updateCommunicateStatus', { customerId, mobileStatus }))
