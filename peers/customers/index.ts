import type { Area } from '../kernel/area'
import { choiceEndpoints } from './choiceEndpoints'
import { customersMenu } from './menu'
import { countEndpoints } from './counts'
import { seedCustomers } from './seed'

export const customers: Area = {
  name: 'customers',
  seeds: { customers: seedCustomers },
  menu: [...customersMenu],
  endpoints: {
    crmApi: [
      // what all customer screens read
      ...choiceEndpoints,
      ...countEndpoints,
    ],
  },
}
