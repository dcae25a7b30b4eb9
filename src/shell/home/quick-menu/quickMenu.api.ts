import { callApi, get, post, storeApi } from '@/core/request'

/** A shortcut to an item of the side menu. */
export interface QuickMenuRecord {
  id: number
  menuId: number
  /** From 0. */
  sort: number
}

export const loadQuickMenu = () =>
  callApi<QuickMenuRecord[] | null>(storeApi, get('sorvane/quickMenu/getList'), { quiet: true, anyCode: true })

export const addShortcut = (menuId: number, sort: number) =>
  callApi(storeApi, post('/sorvane/quickMenu/addQuickMenu', { menuId, sort }))

export const deleteShortcut = (id: number) => callApi(storeApi, post('/sorvane/quickMenu/deleteQuickMenu', { id }))

export const saveShortcutOrder = (order: Pick<QuickMenuRecord, 'id' | 'sort'>[]) =>
  callApi(storeApi, post('/sorvane/quickMenu/updateMenuSort', order))
