import { erpApi } from '../erpApi'
import { flatPackageEndpoints } from '../erpApi/packages'
import { storeApi } from '../storeApi'
import type { Endpoint } from '../kernel/endpoint'
import { uploads } from '../uploads'
import { mapEndpoints } from './maps'
import { mediaEndpoints } from './media'

/**
 * The open platform is also the gateway to the store service's paths, to the catalogue and, under "order/", to all of the
 * order service's.
 */
export const openPlatform: Endpoint[] = [
  ...mediaEndpoints,
  ...mapEndpoints,
  ...uploads,
  ...storeApi,
  ...flatPackageEndpoints,
  ...erpApi.filter(({ path }) => path.startsWith('product/')),
  ...erpApi.map((endpoint) => ({ ...endpoint, path: `order/${endpoint.path.replace(/^\/+/, '')}` })),
]

/** Marketing paths, which answer 0 for success. */
export const marketing: Endpoint[] = []
