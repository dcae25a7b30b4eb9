import type { Area } from '../../common/area'
import { signUpPages } from '../menu'
import { changeEndpoints } from './changeSignUp'
import { exchangeEndpoints } from './exchange'
import { importEndpoint, leadEndpoints, templateEndpoint } from './leads'
import { listEndpoints } from './ofActivity'
import { entriesEndpoint, orderEndpoints, redeemEndpoint } from './orders'

/** Who takes part in activities, what the store does with them, and the gifts that they fetch. */
export const signUps: Area = {
  name: 'signUps',
  menu: signUpPages,
  endpoints: {
    marketing: [...listEndpoints, ...changeEndpoints, ...orderEndpoints, ...exchangeEndpoints, ...leadEndpoints],
    openPlatform: [redeemEndpoint, templateEndpoint],
    erpApi: [entriesEndpoint],
    uploads: [importEndpoint],
  },
}
