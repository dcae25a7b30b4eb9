import { shallowReactive, watch } from 'vue'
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

type StoreId = number | '' | undefined

interface Options {
  /** The stores in which the shootings on the screen lie; the rooms of others than the user's are loaded with them. */
  stores?: () => StoreId[]
  /** Of the name of a new room. */
  longest?: number
  invalid?: string
}

/**
 * The rooms in which shootings take place, for `DictSelect`s: those of the user's store, and `studios.in(storeId)` where a
 * shooting may lie in another one. `add` asks for a new one of the user's store.
 */
export function useStudios({ stores = () => [], longest = 100, invalid }: Options = {}) {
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
  const ownStore = signedInUser().storeId
  const elsewhere = shallowReactive(new Map<StoreId, { readonly items: DictionaryEntry[] }>())
  watch(
    stores,
    (shown) => {
      for (const storeId of new Set(shown)) {
        if (storeId && storeId !== ownStore && !elsewhere.has(storeId))
          elsewhere.set(storeId, useOptions(studiosElsewhere, storeId))
      }
    },
    { immediate: true },
  )
  const studiosIn = (storeId: StoreId): Dictionary =>
    !storeId || storeId === ownStore ? own : { entries: elsewhere.get(storeId)?.items ?? [], remove: own.remove }

  /** A booking that keeps its room keeps its name as well: the room may be gone by now. */
  function nameFor(storeId: StoreId, studioId: unknown, was: Partial<Room> = {}) {
    if (studioId && studioId === was.studioId) return was.studioName ?? ''
    return studiosIn(storeId).entries.find(({ id }) => id === studioId)?.value ?? ''
  }
  return Object.assign(own, { in: studiosIn, nameFor })
}
export type Studios = ReturnType<typeof useStudios>
