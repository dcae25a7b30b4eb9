import { openPlatform } from '@/common/apis'
import { lossOfAll, type Loss } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { mapData } from '@/core/request'
import { loadShares } from './customer-photos/photos.api'
import { loadSamples } from './samples/samples.api'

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

async function lossWith(id: number | string): Loss {
  const query = { type: Number(id), sampleTitle: '', pageNumber: 1, pageSize: 10 }
  const looks = await Promise.all([loadShares(query), loadSamples({ ...query, startTime: '', endTime: '' })])
  const held = ['组客片', '组样片'].flatMap((what, place) => {
    const look = looks[place]!
    return look.ok && look.data.totalElements > 0 ? `${look.data.totalElements} ${what}` : []
  })
  return lossOfAll(looks, held.length > 0 && `该类型下还有 ${held.join('、')}。`)
}

/** What samples and customers' photos are filed under: the operator's types, and those of the store. */
export const useSampleTypes = (prompt: string) =>
  useDictionary({
    ...upkeep,
    loss: lossWith,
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
