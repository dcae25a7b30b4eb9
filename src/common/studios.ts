import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { callApi, mapData, post, erpApi } from '@/core/request'

const studios = { dictType: '23', code: 'SHOOTING_STUDIO' }

async function loadStudios(storeId?: number) {
  const getData = { ...studios, storeId }
  const result = await callApi<DictionaryEntry[]>(erpApi, { url: 'product/dict/getData', method: 'post', getData })
  // another store keeps its rooms itself
  return storeId ? mapData(result, (rooms) => (rooms ?? []).map((room) => ({ ...room, storeId: 0 }))) : result
}

interface StudioOptions {
  /** Where the shooting takes place, if that isn't the user's store. */
  otherStoreId?: () => number | undefined
  longest?: number
  invalid?: string
}

/** The rooms in which the store shoots, for `DictSelect`s; `add` asks for a new one of the user's store. */
export const useStudios = ({
  otherStoreId = () => undefined,
  longest = 100,
  invalid = `最多可以输入${longest}个字符`,
}: StudioOptions = {}) =>
  useDictionary({
    load: () => loadStudios(otherStoreId()),
    about: otherStoreId,
    remove: (id) => callApi(erpApi, { url: `product/dict/del/${id}`, method: 'delete' }),
    add: {
      prompt: '请输入影棚名称',
      longest,
      invalid,
      send: (value) => callApi(erpApi, post('product/dict/add', { ...studios, value })),
    },
  })
