import { sessionToken } from '../session'
import { settings } from '../settings'
import { showHiddenCheckMasks } from './checkMask'
import type { Service } from './types'

const usual = { signInCodes: [-3, 1000000], redirects: true }

/** The store management service. */
export const storeApi: Service = { ...usual, baseUrl: () => settings.storeApiBaseUrl, signed: true }

/** The order and production service. */
export const erpApi: Service = {
  ...usual,
  baseUrl: () => settings.erpApiBaseUrl,
  signed: true,
  orderLists: ['sorvane/erpOrder/list', 'sorvane/hairpiece/list'],
  checksServer: () => {},
  logs: true,
}

/** The customer-resource service. */
export const crmApi: Service = { ...usual, baseUrl: () => settings.crmApiBaseUrl, signed: true }

/** The group order service. */
export const groupOrderSystem: Service = {
  ...usual,
  baseUrl: () => settings.groupOrderBaseUrl,
  signed: true,
  keepsEmptyTexts: true,
}

/** The operator's platform of content, training and the customer app. */
export const openPlatform: Service = {
  ...usual,
  baseUrl: () => settings.openPlatformBaseUrl,
  orderLists: ['order/sorvane/erpOrder/list', 'order/sorvane/hairpiece/list'],
  checksServer: showHiddenCheckMasks,
}

/** The open platform for the content screens: what it refuses is read and closed. */
export const contentPlatform: Service = { ...openPlatform, signInCodes: [1000000], refusesInBox: true }

/** The marketing exports: no reply code leads elsewhere. */
export const marketingExports: Service = {
  baseUrl: openPlatform.baseUrl,
  keepsEmptyTexts: true,
  query: ({ method, data }) => (method === 'get' ? (data as Record<string, unknown> | undefined) : undefined),
  headers: ({ headers }) => ({
    'Cache-Control': 'no-cache',
    url: location.href,
    erpToken: sessionToken.get() ?? '',
    ...headers,
  }),
  signInCodes: [],
}
