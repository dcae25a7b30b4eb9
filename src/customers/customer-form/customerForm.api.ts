import { callApi, get, post, crmApi } from '@/core/request'
import { bodyOf, type CustomerDraft } from './customerDraft'

export type NewCustomer = CustomerDraft & { remark: string }

export const saveCustomer = (customer: NewCustomer) => callApi(crmApi, post('/customer/save', bodyOf(customer)))

export const loadStoreRegion = () =>
  callApi<Partial<Record<'province' | 'city' | 'country', string | number | null>> | null>(
    crmApi,
    get('/setup/storeInfo'),
    { quiet: true },
  )
