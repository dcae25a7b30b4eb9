import { shallowRef } from 'vue'
import { runAction, type List } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { Showcase } from '../counterAndSite'
import { isHomeModule, pageOf, type Entry } from '../pageContents'
import { sortCases, sortModules, type ShowcaseModule } from '../showcase.api'
import type { Loaded } from './useModuleSaving'

/** Of an entry that is being added. */
export const draftId = 0
/** In the place of a module: what is put in order is the menu. */
const firstLevel = 0

const placesOf = (ids: number[], from: number) => ids.map((id, place) => ({ id, sort: place + from }))

/** Puts the menu and the open page in order. A new order shows while it is on its way. */
export function useSorting(showcase: Showcase, { opened, menu, rows, queue }: Loaded) {
  const pending = shallowRef<{ moduleId: number; ids: number[] }>()

  async function sort(
    moduleId: number,
    ids: number[],
    send: () => Promise<CallResult<unknown>>,
    list: Pick<List<object>, 'reload'>,
  ) {
    const own = { moduleId, ids }
    pending.value = own
    await runAction({ send: () => queue(send), okText: '排序成功', after: list.reload })
    if (pending.value === own) pending.value = undefined
  }

  function inOrder<T>(things: readonly T[], moduleId: number, idOf: (thing: T) => number) {
    const ids = pending.value?.moduleId === moduleId ? pending.value.ids : []
    const place = (thing: T) => (ids.includes(idOf(thing)) ? ids.indexOf(idOf(thing)) : ids.length)
    return things.toSorted((one, other) => place(one) - place(other))
  }

  return {
    menuInOrder: (modules: readonly ShowcaseModule[]) => inOrder(modules, firstLevel, ({ moduleId }) => moduleId),
    entriesInOrder: (entries: readonly Entry[], moduleId: number) => inOrder(entries, moduleId, ({ id }) => id),

    /** Puts the entries of the open page in this order. */
    reorder(next: Entry[]) {
      const ids = next.flatMap(({ id }) => (id === draftId ? [] : id))
      const { moduleId } = opened.value.at(-1)!
      const isOfCases = pageOf(showcase, opened.value).kind === 'cases'
      const send = () => (isOfCases ? sortCases(moduleId, placesOf(ids, 0)) : sortModules(placesOf(ids, 0)))
      return sort(moduleId, ids, send, rows)
    },
    reorderMenu(next: ShowcaseModule[]) {
      const ids = next.map(({ moduleId }) => moduleId)
      const home = menu.rows.filter(isHomeModule).map(({ moduleId: id }) => ({ id, sort: 1 }))
      return sort(firstLevel, ids, () => sortModules([...home, ...placesOf(ids, showcase.firstNumber)]), menu)
    },
  }
}
