import { sessionToken } from '../session'
import { settings } from '../settings'
import { showHiddenCheckMasks } from './checkMask'
import { createService } from './service'

const usual = { signInCodes: [-3, 1000000], redirects: true }

/** The store management service. */
export const storeApi = createService({ ...usual, baseUrl: () => settings.storeApiBaseUrl, signed: true })

/** The order and production service. */
export const erpApi = createService({
  ...usual,
  baseUrl: () => settings.erpApiBaseUrl,
  signed: true,
  orderLists: ['sorvane/erpOrder/list', 'sorvane/hairpiece/list'],
  checksServer: () => {},
  logs: true,
})

/** The customer-resource service. */
export const crmApi = createService({ ...usual, baseUrl: () => settings.crmApiBaseUrl, signed: true })

/** The group order service. */
export const groupOrderSystem = createService({
  ...usual,
  baseUrl: () => settings.groupOrderBaseUrl,
  signed: true,
  keepsEmptyTexts: true,
})

/** The operator's platform of content, training and the customer app. */
export const openPlatform = createService({
  ...usual,
  baseUrl: () => settings.openPlatformBaseUrl,
  orderLists: ['order/sorvane/erpOrder/list', 'order/sorvane/hairpiece/list'],
  checksServer: showHiddenCheckMasks,
})

/** The open platform for the content screens: what it refuses is read and closed. */
export const contentPlatform = openPlatform.with({ signInCodes: [1000000], refusesInBox: true })

/**
 * The operator's marketing, below "renren-fast/". Success is 0 to it here and 1 there, and it refuses with 10 and with 500.
 * Where 0 refuses, the call says so.
 */
export const marketing = openPlatform.with({ okCode: [0, 1] })

/** The marketing exports: no reply code leads elsewhere. */
export const marketingExports = createService({
  baseUrl: openPlatform.baseUrl,
  keepsEmptyTexts: true,
  headers: ({ headers }) => ({
    'Cache-Control': 'no-cache',
    url: location.href,
    erpToken: sessionToken.get() ?? '',
    ...headers,
  }),
  signInCodes: [],
})
