import { createApi } from '@/core/request'
import { sessionToken } from '@/core/session'
import { settings } from '@/core/settings'
import { replyFields as fields } from './replyFields'

/** Searches for orders lose the quotes and slashes at both ends, which pasted order numbers often carry. */
function trimOrderSearch(url: string, body: unknown) {
  const { queryParams } = (body ?? {}) as { queryParams?: unknown }
  if (!/sorvane\/(erpOrder|hairpiece)\/list/.test(url) || typeof queryParams !== 'string') return body
  return { ...(body as object), queryParams: queryParams.replace(/^['/\\]+|['/\\]+$/g, '') }
}

const usual = { signInCodes: [-3, 1000000], redirects: true, fields }

/** The store management service. */
export const storeApi = createApi({ ...usual, baseUrl: () => settings.storeApiBaseUrl, signed: true })

/** The order and production service. */
export const erpApi = createApi({
  ...usual,
  baseUrl: () => settings.erpApiBaseUrl,
  signed: true,
  bodyFor: trimOrderSearch,
  logs: true,
})

/** The customer-resource service. */
export const crmApi = createApi({ ...usual, baseUrl: () => settings.crmApiBaseUrl, signed: true })

/** The group order service. */
export const groupOrderSystem = createApi({
  ...usual,
  baseUrl: () => settings.groupOrderBaseUrl,
  signed: true,
  keepsEmptyTexts: true,
})

/** The operator's platform of content, training and the customer app. */
export const openPlatform = createApi({
  ...usual,
  baseUrl: () => settings.openPlatformBaseUrl,
  bodyFor: trimOrderSearch,
})

/** The open platform for the content screens: what it refuses is read and closed. */
export const contentPlatform = openPlatform.with({ signInCodes: [1000000], refusesInBox: true })

/**
 * The operator's marketing, below "renren-fast/". Success is 0 to it here and 1 there, and it refuses with 10 and with 500.
 * Where 0 refuses, the call says so.
 */
export const marketing = openPlatform.with({ okCode: [0, 1] })

/** Of a request that is done whichever of the usual codes comes. */
export const doneUnderAnyCode = { okCode: [0, 1, 10, 500] }

/** The marketing exports: no reply code leads elsewhere. */
export const marketingExports = createApi({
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
