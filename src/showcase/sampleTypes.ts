import { openPlatform } from '@/common/apis'
import type { Loss } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { mapData } from '@/core/request'

const code = 'SAMPLE_LIBRARY'
const typeList = '10'
const styleList = '12'

/** Here the service says itself which can't be deleted: whose entries they are doesn't matter. */
const load = async (dictType: string, dictId?: number) =>
  mapData(
    await openPlatform.post<DictionaryEntry[] | null>('/product/dict/getData', undefined, {
      getData: { dictType, ...(dictId && { dictId }), code },
    }),
    (entries) => (entries ?? []).map(({ id, value, isNotDel }) => ({ id, value, isNotDel })),
  )

const upkeep = {
  remove: (id: number | string) => openPlatform.del(`/product/dict/del/${id}`),
  move: (id: number | string, isUp: boolean) => openPlatform.put(`/product/dict/updateSort/${Number(isUp)}/${id}`),
}
const name = { longest: 20, invalid: '请输入 1 到 20 个字的名称' }

/** What samples and customers' photos are filed under: the operator's types, and those of the store. */
export const useSampleTypes = (prompt: string, loss?: (id: number | string) => Loss) =>
  useDictionary({
    ...upkeep,
    loss,
    load: () => load(typeList),
    add: {
      ...name,
      prompt,
      send: (value) => openPlatform.post('product/dict/add', { dictType: typeList, value }),
    },
  })

/** The styles below a type. */
export const useSampleStyles = (prompt: string, typeOf: () => number | '') =>
  useDictionary({
    ...upkeep,
    about: typeOf,
    async load() {
      const type = typeOf()
      return type ? load(styleList, type) : { ok: true, data: [], msg: '' }
    },
    add: {
      ...name,
      prompt,
      send: (value) => openPlatform.post('product/dict/add', { dictType: styleList, parentId: typeOf(), value }),
    },
  })
