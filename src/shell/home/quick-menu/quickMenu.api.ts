import { callApi, get, post, requestStoreApi } from '@/core/request'

/** A shortcut to an item of the side menu. */
export interface QuickMenuRecord {
  id: number
  menuId: number
  /** From 0. */
  sort: number
}

export const loadQuickMenu = () =>
  callApi<QuickMenuRecord[] | null>(requestStoreApi, get('sorvane/quickMenu/getList'), { quiet: true, anyCode: true })

export const addShortcut = (menuId: number, sort: number) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/addQuickMenu', { menuId, sort }))

export const deleteShortcut = (id: number) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/deleteQuickMenu', { id }))

export const saveShortcutOrder = (order: Pick<QuickMenuRecord, 'id' | 'sort'>[]) =>
  callApi(requestStoreApi, post('/sorvane/quickMenu/updateMenuSort', order))
