import { menuOf, shortcutsOf } from '../../common/organisation/shownMenu'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { todayIn } from './today'

const mostShortcuts = 6

const itemsOf = (call: Call<unknown>) => menuOf(call, call.clerk, call.store.id).flatMap(({ list }) => list)

/** The user's shortcuts in their order; someone who has none yet starts with the header's. */
function quickMenu(call: Call<unknown>) {
  const { collection, clerk, store } = call
  const records = collection('quickMenu')
  const offered = itemsOf(call).map(({ menuId }) => menuId)
  const own = () => records.where({ clerkId: clerk.id }).toSorted((one, other) => one.sort - other.sort)
  if (!own().length) {
    const first = new Set([...shortcutsOf(call, clerk, store.id).map(({ menuId }) => menuId), ...offered])
    ;[...first].slice(0, 4).forEach((menuId, sort) => records.insert({ clerkId: clerk.id, menuId, sort }))
  }
  return own().filter(({ menuId }) => offered.includes(menuId))
}

export const homeEndpoints = [
  route('get', 'sorvane/quickMenu/getList', 'everybody', (call) => ok(quickMenu(call))),
  route<{ menuId?: number; sort?: number }>('post', 'sorvane/quickMenu/addQuickMenu', 'everybody', (call) => {
    const own = quickMenu(call)
    const { menuId, sort = own.length } = call.body
    const item = itemsOf(call).find((offered) => offered.menuId === Number(menuId))
    if (!item) return refuse('该功能已停用')
    if (own.some((record) => record.menuId === item.menuId)) return refuse('该功能已经在快捷方式里了')
    if (own.length >= mostShortcuts) return refuse('最多添加六种快捷方式')
    call.collection('quickMenu').insert({ clerkId: call.clerk.id, menuId: item.menuId, sort })
    return ok()
  }),
  route<{ id?: number }>('post', 'sorvane/quickMenu/deleteQuickMenu', 'everybody', (call) => {
    const own = quickMenu(call)
    if (!own.some(({ id }) => id === call.body.id)) return refuse('该功能已经移除')
    if (own.length === 1) return refuse('最少保留一种快捷方式')
    call.collection('quickMenu').remove(call.body.id)
    return ok()
  }),
  route<{ id: number; sort: number }[]>('post', 'sorvane/quickMenu/updateMenuSort', 'everybody', (call) => {
    const own = quickMenu(call)
    const isWhole = own.length === call.body.length && own.every(({ id }) => call.body.some((moved) => moved.id === id))
    if (!isWhole) return refuse('快捷方式在别处改动过，请刷新后再排序')
    for (const { id, sort } of call.body) call.collection('quickMenu').patch(id, { sort })
    return ok()
  }),

  route('get', 'sorvane/backlog/crm/todayData', 'everybody', (call) => ok(todayIn(call, call.store.id))),

  /** The newest version, and whether this user has been told of it. */
  route('get', 'sorvane/StoreClerk/findOneTime', 'everybody', ({ collection, clerk }) => {
    const versionData = collection('versionNotes').where({ status: 1 }).at(-1)
    if (!versionData) return ok({ isShow: true, versionData: null })
    const told = { clerkId: clerk.id, versionId: versionData.id }
    const isShow = collection('readNews').where(told).length > 0
    if (!isShow) collection('readNews').insert(told)
    return ok({ isShow, versionData })
  }),
]
