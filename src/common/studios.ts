import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { callApi, post, erpApi } from '@/core/request'

const studios = { dictType: '23', code: 'SHOOTING_STUDIO' }

/** The rooms in which the store shoots, for `DictSelect`s; `add` asks for a new one. */
export const useStudios = ({
  longest = 100,
  invalid = `最多可以输入${longest}个字符`,
}: { longest?: number; invalid?: string } = {}) =>
  useDictionary({
    load: () => callApi<DictionaryEntry[]>(erpApi, { url: 'product/dict/getData', method: 'post', getData: studios }),
    remove: (id) => callApi(erpApi, { url: `product/dict/del/${id}`, method: 'delete' }),
    add: {
      prompt: '请输入影棚名称',
      longest,
      invalid,
      send: (value) => callApi(erpApi, post('product/dict/add', { ...studios, value })),
    },
  })
