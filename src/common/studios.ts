import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, useOptions } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import type { Dictionary } from '@/core/fields/useDictionary'
import { mapData } from '@/core/request'

const studios = { dictType: '23', code: 'SHOOTING_STUDIO' }

const loadStudios = (storeId?: number) =>
  erpApi.post<DictionaryEntry[]>('product/dict/getData', undefined, { getData: { ...studios, storeId } })

/** Another store keeps its rooms itself. */
const studiosElsewhere = optionSource(async (storeId: number) =>
  mapData(await loadStudios(storeId), (rooms) => (rooms ?? []).map((room) => ({ ...room, storeId: 0 }))),
)

export interface Room {
  studioId: number | ''
  studioName: string
}

/**
 * The rooms in which shootings take place, for `DictSelect`s: those of the user's store, and `studios.in(storeId)` where a
 * shooting may lie in another one. `add` asks for a new one of the user's store.
 */
export function useStudios({ longest = 100, invalid }: { longest?: number; invalid?: string } = {}) {
  const own = useDictionary({
    load: () => loadStudios(),
    remove: (id) => erpApi.del(`product/dict/del/${id}`),
    add: {
      prompt: '请输入影棚名称',
      longest,
      invalid: invalid ?? `最多可以输入${longest}个字符`,
      send: (value) => erpApi.post('product/dict/add', { ...studios, value }),
    },
  })
  function studiosIn(storeId: number | '' | undefined): Dictionary {
    if (!storeId || storeId === signedInUser().storeId) return own
    return { entries: useOptions(studiosElsewhere, storeId).items, remove: own.remove }
  }
  /** A booking that keeps its room keeps its name as well: the room may be gone by now. */
  function nameFor(storeId: number | '' | undefined, studioId: unknown, was: Partial<Room> = {}) {
    if (studioId && studioId === was.studioId) return was.studioName ?? ''
    return studiosIn(storeId).entries.find(({ id }) => id === studioId)?.value ?? ''
  }
  return Object.assign(own, { in: studiosIn, nameFor })
}
export type Studios = ReturnType<typeof useStudios>
