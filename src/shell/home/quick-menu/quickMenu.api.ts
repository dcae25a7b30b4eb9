import { storeApi } from '@/common/apis'

/** A shortcut to an item of the side menu. */
export interface QuickMenuRecord {
  id: number
  menuId: number
  /** From 0. */
  sort: number
}

export const loadQuickMenu = () =>
  storeApi.anyCode.get<QuickMenuRecord[] | null>('sorvane/quickMenu/getList', undefined, {
    quiet: true,
    mayBeNone: true,
  })

export const addShortcut = (menuId: number, sort: number) =>
  storeApi.post('/sorvane/quickMenu/addQuickMenu', { menuId, sort })

export const deleteShortcut = (id: number) => storeApi.post('/sorvane/quickMenu/deleteQuickMenu', { id })

export const saveShortcutOrder = (order: Pick<QuickMenuRecord, 'id' | 'sort'>[]) =>
  storeApi.post('/sorvane/quickMenu/updateMenuSort', order)
