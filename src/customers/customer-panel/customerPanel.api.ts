import { omit } from '@/core/helpers/omit'
import { callApi, post, crmApi } from '@/core/request'
import type { Customer } from '../customer'
import { bodyOf, type CustomerDraft } from '../customer-form/customerDraft'

/** Saves the form whole. */
export const updateCustomer = ({ customerId, activityOrderId }: Customer, draft: CustomerDraft, more: object) =>
  callApi(
    crmApi,
    post('/customer/update', { customerId, activityOrderId, ...omit(bodyOf(draft), 'sourceStoreId'), ...more }),
  )
