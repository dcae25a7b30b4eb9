import { areas } from './areas'
import type { Service } from './common/area'
import type { FamilyOptions } from './kernel/family'
import { Routes } from './kernel/routes'

const endpointsOf = (service: Service) => areas.flatMap(({ endpoints }) => endpoints?.[service] ?? [])
const routesOf = (service: Service) => new Routes(service, endpointsOf(service))

/**
 * The open platform is also the gateway to the store and upload services, to the catalogue and, under "order/" and "crm/",
 * to all paths of the order and the customer service.
 */
const throughOpenPlatform = [
  ...endpointsOf('uploads'),
  ...endpointsOf('storeApi'),
  ...endpointsOf('erpApi').filter(({ path }) => /^\/?product\//.test(path)),
  ...endpointsOf('erpApi').map((endpoint) => ({ ...endpoint, path: `order/${endpoint.path}` })),
  ...endpointsOf('crmApi').map((endpoint) => ({ ...endpoint, path: `crm/${endpoint.path}` })),
]

/** Under which address each service answers, and in which manner. The marketing paths lie below the open platform's. */
export const services: Record<Service, Pick<FamilyOptions, 'address' | 'okCode'> & { isSigned?: boolean }> = {
  storeApi: { address: '/storeApi', isSigned: true },
  erpApi: { address: '/erpApi', isSigned: true },
  crmApi: { address: '/crmApi', isSigned: true },
  groupOrderSystem: { address: '/groupOrderSystem', isSigned: true },
  marketing: { address: '/kestrow_open_platform/renren-fast', okCode: 0 },
  openPlatform: { address: '/kestrow_open_platform' },
  articles: { address: '/api-sorvane-studio' },
  uploads: { address: '/uploadFile' },
  marketingUploads: { address: '/market_c_new', okCode: 0 },
  imageServer: { address: '' },
}

/** What each service answers, gathered from the areas. */
export const routes: Record<Service, Routes> = {
  storeApi: routesOf('storeApi'),
  erpApi: routesOf('erpApi'),
  crmApi: routesOf('crmApi'),
  groupOrderSystem: routesOf('groupOrderSystem'),
  openPlatform: new Routes('openPlatform', endpointsOf('openPlatform'), throughOpenPlatform),
  articles: routesOf('articles'),
  marketing: routesOf('marketing'),
  uploads: routesOf('uploads'),
  marketingUploads: routesOf('marketingUploads'),
  imageServer: routesOf('imageServer'),
}
