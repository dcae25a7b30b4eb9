import { erpApi } from '@/common/apis'
import { choicesOf, optionSource } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { mapData } from '@/core/request'
import { cardMethodId } from '@facts/codes'

export const creditMethodId = '1010'
export const isCardMethod = (payMethodId: unknown) => String(payMethodId) === cardMethodId

type PayMethod = DictionaryEntry & { isDel?: number }

const dictType = 4
const withdrawn = 2

async function methodsOf(query: { storeId: number } | { addMember: 1 }) {
  const getData = { dictType, code: 'PAY_METHOD', ...query }
  const result = await erpApi.post<PayMethod[] | null>('product/dict/getData', undefined, { getData })
  return mapData(result, (methods) =>
    (methods ?? []).filter(({ isDel }) => isDel !== withdrawn).map((method) => ({ ...method, id: String(method.id) })),
  )
}

export const loadPayMethods = (storeId: number) => methodsOf({ storeId })

/** How the plain list of cards is paid: no card pays for another. */
export const methodsForCards = optionSource(async () =>
  mapData(await methodsOf({ addMember: 1 }), (methods) =>
    choicesOf(
      methods.filter(({ id }) => !isCardMethod(id)),
      'value',
      'id',
    ),
  ),
)

export const addPayMethod = (value: string) => erpApi.post('product/dict/add', { dictType: String(dictType), value })

export const deletePayMethod = (id: string) => erpApi.post('/sorvane/guest/payment/delPayMethod', { id })
