import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { callApi, post, openPlatform } from '@/core/request'

const code = 'SAMPLE_LIBRARY'
const typeList = '10'
const styleList = '12'

const load = (dictType: string, dictId?: number) =>
  callApi<DictionaryEntry[]>(openPlatform, {
    url: '/product/dict/getData',
    method: 'post',
    getData: { dictType, ...(dictId && { dictId }), code },
  })

const upkeep = {
  remove: (id: number | string) => callApi(openPlatform, { url: `/product/dict/del/${id}`, method: 'delete' }),
  move: (id: number | string, isUp: boolean) =>
    callApi(openPlatform, { url: `/product/dict/updateSort/${Number(isUp)}/${id}`, method: 'put' }),
}
const name = { longest: 20, invalid: '请输入 1 到 20 个字的名称' }

/** What samples and customers' photos are filed under: the operator's types, and those of the store. */
export const useSampleTypes = (prompt: string) =>
  useDictionary({
    ...upkeep,
    load: () => load(typeList),
    add: {
      ...name,
      prompt,
      send: (value) => callApi(openPlatform, post('product/dict/add', { dictType: typeList, value })),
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
      send: (value) =>
        callApi(openPlatform, post('product/dict/add', { dictType: styleList, parentId: typeOf(), value })),
    },
  })
