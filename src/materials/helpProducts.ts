import { optionSource } from '@/core/blocks'
import { callApi, requestErpApi } from '@/core/request'

/** The products that help is written about. */
export const helpProducts = optionSource(() =>
  callApi<{ id: number; value: string }[]>(requestErpApi, {
    url: 'product/dict/getData',
    method: 'post',
    getData: { dictType: 15, code: 'PROCUCT_TYPE' },
  }),
)
