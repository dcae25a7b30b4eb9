import type { RequestDescriptor } from './types'

/** For a request that is put together before its service sends it: `erpApi.send(isNew ? post('add', form) : get(…))`. */
export const get = (url: string, getData?: RequestDescriptor['getData']) => ({ url, method: 'get', getData }) as const
export const post = (url: string, data?: unknown) => ({ url, method: 'post', data }) as const
