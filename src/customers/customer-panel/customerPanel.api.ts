import { crmApi } from '@/common/apis'
import { omit } from '@/core/helpers/omit'
import type { Customer } from '../customer'
import { bodyOf, type CustomerDraft } from '../customer-form/customerDraft'

/** Saves the form whole. */
export const updateCustomer = ({ customerId, activityOrderId }: Customer, draft: CustomerDraft, more: object) =>
  crmApi.post('/customer/update', { customerId, activityOrderId, ...omit(bodyOf(draft), 'sourceStoreId'), ...more })
