import { openPlatform } from '@/common/apis'
import { sendKnowing } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { alreadyDone, mapData, type CallResult } from '@/core/request'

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

type LossWith = (id: number | string) => Promise<CallResult<string | undefined>>
const noLoss: LossWith = async () => mapData(alreadyDone, () => undefined)

/** What samples and customers' photos are filed under: the operator's types, and those of the store. */
export const useSampleTypes = (prompt: string, lossWith = noLoss) =>
  useDictionary({
    ...upkeep,
    remove: (id) => sendKnowing(lossWith(id), () => upkeep.remove(id)),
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
