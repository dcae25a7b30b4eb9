import { codeTable } from '@/core/blocks'
import { listToTree, type TreeNode } from '@/core/helpers/trees'
import { callApi, get, mapData, storeApi } from '@/core/request'

export const entryTypes = { directory: 0, page: 1, button: 2, other: 3, shortcut: 4 }

export const entryTypeNames = codeTable([
  { code: entryTypes.directory, text: '目录' },
  { code: entryTypes.page, text: '菜单' },
  { code: entryTypes.button, text: '按钮' },
  { code: entryTypes.other, text: '其他' },
  { code: entryTypes.shortcut, text: '快捷菜单' },
])

/** An entry of the tree of menus and rights; roles and people are granted entries by their ids. */
export interface MenuEntry {
  id: number
  parent_id: number
  name: string
  /** One of `entryTypes`. */
  type: number
  sort: number
  /** Route path of a page. */
  url: string
  /** Names by which the servers know the right. */
  perms: string
}

export type EntryNode = TreeNode<MenuEntry>

/** The top entries with all below them, each level in its order. */
export const loadEntryTree = async () =>
  mapData(await callApi<MenuEntry[] | null>(storeApi, get('sorvane/permission/list')), (entries) =>
    listToTree(entries ?? [], 'id', 'parent_id'),
  )
