import { openPlatform } from '@/common/apis'
import type { Loss } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { mapData, notSent, unlessRefused } from '@/core/request'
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
  const [photos, samples] = await Promise.all([
    loadShares(query).then(unlessRefused),
    loadSamples({ ...query, startTime: '', endTime: '' }).then(unlessRefused),
  ])
  if (!photos.ok || !samples.ok) return notSent
  const counts = [
    { count: photos.data?.totalElements ?? 0, what: '组客片' },
    { count: samples.data?.totalElements ?? 0, what: '组样片' },
  ]
  const held = counts.flatMap(({ count, what }) => (count > 0 ? `${count} ${what}` : []))
  return { ok: true, data: held.length > 0 && `该类型下还有 ${held.join('、')}。`, msg: '' }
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
