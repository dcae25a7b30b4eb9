import type { RequestDescriptor } from './types'

/** The two usual requests: `callApi(erpApi, post('factory/add', form))`. */
export const get = (url: string, getData?: RequestDescriptor['getData']) => ({ url, method: 'get', getData }) as const
export const post = (url: string, data?: unknown) => ({ url, method: 'post', data }) as const
