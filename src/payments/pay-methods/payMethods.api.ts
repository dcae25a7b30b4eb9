import { mapData, erpApi } from '@/core/request'

/** The service fixes these two ids: the member card, and a further method that spends the customer's credit. */
export const cardMethodId = '1092'
export const creditMethodId = '1010'
export const isCardMethod = (payMethodId: unknown) => String(payMethodId) === cardMethodId

interface PayMethod {
  id: number | string
  value: string
  storeId?: number
  isDel?: number
}

const dictType = 4
const withdrawn = 2

export async function loadPayMethods(storeId: number) {
  const getData = { dictType, code: 'PAY_METHOD', storeId }
  const result = await erpApi.post<PayMethod[] | null>('product/dict/getData', undefined, { getData })
  return mapData(result, (methods) =>
    (methods ?? []).filter(({ isDel }) => isDel !== withdrawn).map((method) => ({ ...method, id: String(method.id) })),
  )
}

export const addPayMethod = (value: string) => erpApi.post('product/dict/add', { dictType: String(dictType), value })

export const removePayMethod = (id: string) => erpApi.post('/sorvane/guest/payment/delPayMethod', { id })
