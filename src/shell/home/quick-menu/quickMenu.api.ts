import { callApi, requestStoreApi } from '@/core/request'
import { withAnyCode } from '../home.api'

/** A shortcut to an item of the side menu. */
export interface QuickMenuRecord {
  id: number
  menuId: number
  /** From 0. */
  sort: number
}

const post = (url: string, data: unknown) => ({ url, method: 'post' as const, data })

export const getQuickMenu = () =>
  withAnyCode(
    callApi<QuickMenuRecord[] | null>(
      requestStoreApi,
      { url: 'sorvane/quickMenu/getList', method: 'get' },
      { quiet: true },
    ),
  )

export const addQuickMenu = (menuId: number, sort: number) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/addQuickMenu', { menuId, sort }))

export const deleteQuickMenu = (id: number) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/deleteQuickMenu', { id }))

export const updateMenuSort = (order: Pick<QuickMenuRecord, 'id' | 'sort'>[]) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/updateMenuSort', order))
