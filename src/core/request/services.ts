import { settings } from '../settings'
import { showHiddenCheckMasks } from './checkMask'
import type { RequestDescriptor, Service } from './types'
import { sessionToken } from '../session'

const isDelete = ({ method }: RequestDescriptor) => method === 'DELETE' || method === 'delete'

const usual = {
  // products are deleted without a question when the method is written in lower case; their screens ask themselves
  asksBefore: (request: RequestDescriptor) =>
    isDelete(request) && !(request.method === 'delete' && request.url.startsWith('/product/delete')),
  signInCodes: [-3, 1000000],
  redirects: true,
}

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

const platform = { ...usual, baseUrl: () => settings.openPlatformBaseUrl }

/** The open platform, as most of its screens use it. */
export const openPlatform: Service = {
  ...platform,
  orderLists: ['order/sorvane/erpOrder/list', 'order/sorvane/hairpiece/list'],
  checksServer: showHiddenCheckMasks,
}

/** The open platform for the content screens. */
export const contentPlatform: Service = {
  ...platform,
  asksBefore: ({ method }) => method === 'DELETE',
  signInCodes: [1000000],
  refusesInBox: true,
}

/** The open platform for comment review, offline courses and member orders. */
export const reviewPlatform: Service = { ...platform, asksBefore: isDelete, signInCodes: [1000000] }

/** The marketing exports: no reply code leads elsewhere. */
export const marketingExports: Service = {
  baseUrl: platform.baseUrl,
  keepsEmptyTexts: true,
  asksBefore: () => false,
  query: ({ method, data }) => (method === 'GET' ? (data as Record<string, unknown> | undefined) : undefined),
  headers: ({ headers }) => ({
    'Cache-Control': 'no-cache',
    url: location.href,
    erpToken: sessionToken.get() ?? '',
    ...headers,
  }),
  signInCodes: [],
}
