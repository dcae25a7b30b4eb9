import type { Area } from '../kernel/area'
import { countEndpoints } from './counts'
import { seedCustomers } from './seed'

export const customers: Area = {
  name: 'customers',
  seeds: { customers: seedCustomers },
  endpoints: { crmApi: countEndpoints },
}
