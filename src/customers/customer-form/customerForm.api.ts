import { crmApi } from '@/common/apis'
import { bodyOf, type CustomerDraft } from './customerDraft'

export type NewCustomer = CustomerDraft & { remark: string }

export const saveCustomer = (customer: NewCustomer) => crmApi.post('/customer/save', bodyOf(customer))

export const loadStoreRegion = () =>
  crmApi.anyCode.get<Partial<Record<'province' | 'city' | 'country', string | number | null>> | null>(
    '/setup/storeInfo',
    undefined,
    { quiet: true },
  )
