import { computed, ref, shallowRef } from 'vue'
import { links } from '@/common/links'
import type { MenuGroup, MenuItem } from '@/common/menu'
import { signedInUser } from '@/common/session'
import { toast } from '@/core/feedback'
import { whenOutdated, type CallResult } from '@/core/request'
import { loadMenu } from '../../frame/menu/sideMenu.api'
import type { BlockState } from '../useBlock'
import { addShortcut, deleteShortcut, loadQuickMenu, saveShortcutOrder, type QuickMenuRecord } from './quickMenu.api'

const most = 6

/** The user's menu, and the few items of it that the home page offers as shortcuts. */
export function useQuickMenu() {
  const { loginType } = signedInUser()
  const menuGroups = shallowRef<MenuGroup[]>([])
  const shortcuts = ref<QuickMenuRecord[]>([])
  /** In the order that the server has. */
  let savedOrder: QuickMenuRecord[] = []
  const state = ref<BlockState>('loading')
  /** One change at a time: the next one builds on its outcome. */
  const isSaving = ref(false)

  const items = computed(() => new Map(menuGroups.value.flatMap(({ list }) => list).map((item) => [item.menuId, item])))
  const hasRoute = (url: string) => computed(() => [...items.value.values()].some((item) => item.url === url))

  async function load() {
    state.value = 'loading'
    const menu = await loadMenu(loginType)
    if (menu.ok) menuGroups.value = menu.data
    if (menu.ok) await loadShortcuts()
    else state.value = 'failed'
  }

  async function loadShortcuts() {
    const result = await loadQuickMenu()
    state.value = result.ok || (result.mayBeNone && !shortcuts.value.length) ? 'ready' : 'failed'
    if (!result.ok) return
    savedOrder = result.data ?? []
    shortcuts.value = [...savedOrder]
  }
  void load()
  whenOutdated(loadShortcuts)

  async function change(send: () => Promise<CallResult<unknown>>, okText: string) {
    if (isSaving.value) return false
    isSaving.value = true
    const { ok } = await send()
    isSaving.value = false
    if (ok) toast.success(okText)
    return ok
  }

  async function add({ menuId }: MenuItem) {
    if (shortcuts.value.length >= most) return void toast.warning('最多添加六种快捷方式')
    if (await change(() => addShortcut(menuId, shortcuts.value.length), '添加成功')) await loadShortcuts()
  }

  async function remove({ id }: QuickMenuRecord) {
    if (shortcuts.value.length < 2) return void toast.warning('最少保留一种快捷方式')
    if (await change(() => deleteShortcut(id), '删除成功')) await loadShortcuts()
  }

  /** The shortcuts were put in another order, on the screen already. */
  async function reorder(moved: QuickMenuRecord[]) {
    shortcuts.value = moved.map((record, sort) => ({ ...record, sort }))
    const order = shortcuts.value.map(({ id, sort }) => ({ id, sort }))
    if (await change(() => saveShortcutOrder(order), '改变位置成功')) savedOrder = shortcuts.value
    else shortcuts.value = savedOrder
  }

  return {
    most,
    menuGroups,
    shortcuts,
    state,
    isSaving,
    itemOf: ({ menuId }: QuickMenuRecord) => items.value.get(menuId),
    recordOf: ({ menuId }: MenuItem) => shortcuts.value.find((record) => record.menuId === menuId),
    hasCustomers: hasRoute(links.customers),
    hasShootings: hasRoute(links.shootings),
    hasSelections: hasRoute(links.selections),
    load,
    add,
    remove,
    reorder,
  }
}
export type QuickMenu = ReturnType<typeof useQuickMenu>
