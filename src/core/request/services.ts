import axios from 'axios'
import { settings } from '../settings'
import { localStore } from '../storage'
import { showHiddenCheckMasks } from './checkMask'
import { confirmDialog, warnToast } from './dialogs'
import { readReply } from './replies'
import type { ApiReply, RequestDescriptor } from './types'
import { createWrapper } from './wrapper'

const fullTable = { completes: [1, 0, 10, 500] }
const readFully = (reply: ApiReply, request: RequestDescriptor) => readReply(reply, request, fullTable)

const isDelete = ({ method }: RequestDescriptor) => method === 'DELETE' || method === 'delete'
/** Products are deleted without a question when the method is written in lower case; their screens ask themselves. */
const asksButForProducts = (request: RequestDescriptor) =>
  isDelete(request) && !(request.method === 'delete' && request.url.startsWith('/product/delete'))

/** The store management service. */
export const requestStoreApi = createWrapper({
  baseUrl: () => settings.storeApiBaseUrl,
  signed: true,
  asksBefore: asksButForProducts,
  read: readFully,
})

/** The order and production service. */
export const requestErpApi = createWrapper({
  baseUrl: () => settings.erpApiBaseUrl,
  signed: true,
  asksBefore: asksButForProducts,
  orderLists: ['sorvane/erpOrder/list', 'sorvane/hairpiece/list'],
  checksServer: () => {},
  read: readFully,
  onFailure(error) {
    // Messages only: the error itself carries the session token.
    if (!axios.isAxiosError(error)) console.error('无效的请求')
    else if (error.code === 'ECONNABORTED' || error.code === 'ETIMEDOUT') console.error('请求超时')
    else console.error('请求失败：', error.message)
  },
})

/** The customer-resource service. */
export const requestCrmApi = createWrapper({
  baseUrl: () => settings.crmApiBaseUrl,
  signed: true,
  asksBefore: asksButForProducts,
  completesWithBlob: true,
  read: readFully,
})

/** The group order service. */
export const requestGroupOrderSystem = createWrapper({
  baseUrl: () => settings.groupOrderBaseUrl,
  signed: true,
  keepsEmptyTexts: true,
  asksBefore: asksButForProducts,
  read: readFully,
})

/** The open platform, as most of its screens use it. */
export const requestOpenPlatform = createWrapper({
  baseUrl: () => settings.openPlatformBaseUrl,
  asksBefore: asksButForProducts,
  orderLists: ['order/sorvane/erpOrder/list', 'order/sorvane/hairpiece/list'],
  checksServer: showHiddenCheckMasks,
  read: readFully,
})

/** The open platform for the content screens: completes with `data` alone and shows refusals itself. */
export const requestOpenPlatformData = createWrapper({
  baseUrl: () => settings.openPlatformBaseUrl,
  asksBefore: ({ method }) => method === 'DELETE',
  read(reply, request) {
    const code = Number(reply?.code ?? NaN)
    if (code === 1) return { end: 'done', value: request.method === 'DELETE' ? reply : reply.data, reply }
    if (code === 0) {
      void confirmDialog({ content: reply.msg })
      return { end: 'released', why: 'told', reply }
    }
    const tellsUser = request.msg && code !== 304 && code !== 1000000
    if (tellsUser) warnToast(reply.msg)
    const outcome = readReply(reply, request, { completes: [], signIn: [1000000] })
    return tellsUser ? { end: 'released', why: 'told', reply } : outcome
  },
})

/** The open platform for comment review, offline courses and member orders. */
export const requestOpenPlatformBasic = createWrapper({
  baseUrl: () => settings.openPlatformBaseUrl,
  asksBefore: isDelete,
  completesWithBlob: true,
  read: (reply, request) => readReply(reply, request, { completes: [1, 0], signIn: [1000000] }),
})

/** The marketing exports: every reply body goes to the caller unread. */
export const requestMarketingRaw = createWrapper({
  baseUrl: () => settings.openPlatformBaseUrl,
  keepsEmptyTexts: true,
  asksBefore: () => false,
  completesWithBlob: true,
  query: ({ method, data }) => (method === 'GET' ? (data as Record<string, unknown> | undefined) : undefined),
  headers: ({ type, headers }) => ({
    'Cache-Control': 'no-cache',
    url: location.href,
    ...(type === 1 && { 'Content-Type': 'application/json' }),
    erpToken: localStore.get('erpToken') ?? '',
    ...headers,
  }),
  read: (reply) => ({ end: 'done', value: reply, reply }),
})
