import { computed, ref, shallowRef } from 'vue'
import { toast } from '@/core/feedback'
import type { MenuGroup, MenuItem } from '@/core/menu'
import type { CallResult } from '@/core/request'
import { signedInUser } from '@/core/session'
import { getMenu } from '../../frame/menu/sideMenu.api'
import type { BlockState } from '../useBlock'
import { addQuickMenu, deleteQuickMenu, getQuickMenu, updateMenuSort, type QuickMenuRecord } from './quickMenu.api'

const most = 6

/** The user's menu, and the few items of it that the home page offers as shortcuts. */
export function useQuickMenu() {
  const { loginType } = signedInUser()
  const storeMuens = shallowRef<MenuGroup[]>([])
  const clickMuens = ref<QuickMenuRecord[]>([])
  /** In the order that the server has. */
  let clickMuensCopy: QuickMenuRecord[] = []
  const state = ref<BlockState>('loading')
  /** One change at a time: the next one builds on its outcome. */
  const isSaving = ref(false)

  const items = computed(() => new Map(storeMuens.value.flatMap(({ list }) => list).map((item) => [item.menuId, item])))
  const hasRoute = (url: string) => computed(() => [...items.value.values()].some((item) => item.url === url))

  async function load() {
    state.value = 'loading'
    const menu = await getMenu(loginType)
    if (menu.ok) storeMuens.value = menu.data ?? []
    if (menu.ok) await loadShortcuts()
    else state.value = 'failed'
  }

  async function loadShortcuts() {
    const result = await getQuickMenu()
    state.value = result.ok ? 'ready' : 'failed'
    if (!result.ok) return
    clickMuensCopy = result.data ?? []
    clickMuens.value = [...clickMuensCopy]
  }
  void load()

  async function change(send: () => Promise<CallResult<unknown>>, okText: string) {
    if (isSaving.value) return false
    isSaving.value = true
    const { ok } = await send()
    isSaving.value = false
    if (ok) toast.success(okText)
    return ok
  }

  async function add({ menuId }: MenuItem) {
    if (clickMuens.value.length >= most) return void toast.warning('最多添加六种快捷方式')
    if (await change(() => addQuickMenu(menuId, clickMuens.value.length), '添加成功')) await loadShortcuts()
  }

  async function remove({ id }: QuickMenuRecord) {
    if (clickMuens.value.length < 2) return void toast.warning('最少保留一种快捷方式')
    if (await change(() => deleteQuickMenu(id), '删除成功')) await loadShortcuts()
  }

  /** The shortcuts were put in another order, on the screen already. */
  async function reorder(moved: QuickMenuRecord[]) {
    clickMuens.value = moved.map((record, sort) => ({ ...record, sort }))
    const order = clickMuens.value.map(({ id, sort }) => ({ id, sort }))
    if (await change(() => updateMenuSort(order), '改变位置成功')) clickMuensCopy = clickMuens.value
    else clickMuens.value = clickMuensCopy
  }

  return {
    most,
    storeMuens,
    clickMuens,
    state,
    isSaving,
    itemOf: ({ menuId }: QuickMenuRecord) => items.value.get(menuId),
    recordOf: ({ menuId }: MenuItem) => clickMuens.value.find((record) => record.menuId === menuId),
    isCrm: hasRoute('/clientResourceManage'),
    isPhotos: hasRoute('/takePhotos'),
    isChoose: hasRoute('/choosePhotosList'),
    load,
    add,
    remove,
    reorder,
  }
}
export type QuickMenu = ReturnType<typeof useQuickMenu>
