import { storeApi } from '@/common/apis'
import { codeTable } from '@/core/blocks'
import { listToTree, type TreeNode } from '@/core/helpers/trees'
import { mapData } from '@/core/request'
import * as codes from '@facts/organisation'

export const entryTypes = codeTable(codes.entryTypes, {
  directory: { text: '目录', color: 'primary' },
  page: { text: '菜单', color: 'success' },
  button: { text: '按钮', color: 'info' },
  other: '其他',
  shortcut: { text: '快捷菜单', color: 'success' },
})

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
  mapData(await storeApi.get<MenuEntry[] | null>('sorvane/permission/list'), (entries) =>
    listToTree(entries ?? [], 'id', 'parent_id'),
  )
