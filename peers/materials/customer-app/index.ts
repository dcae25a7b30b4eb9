import type { Area } from '../../common/area'
import { discoverEndpoints, discoverPage, seedDiscover } from './discover'

/** One app for the customers of all stores: the operator writes what it shows. */
export const customerApp: Area = {
  name: 'customerApp',
  seeds: { discover: seedDiscover },
  menu: [{ directory: '素材', name: '发现文章', url: discoverPage, roles: 'operator' }],
  endpoints: { openPlatform: [...discoverEndpoints] },
}
