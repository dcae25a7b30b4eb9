import type { Area } from '../kernel/area'
import { countEndpoints } from './counts'

export const customers: Area = {
  name: 'customers',
  endpoints: { crmApi: countEndpoints },
}
