import { computed } from 'vue'
import { erpApi } from '@/common/apis'
import { choicesOf, optionSource, useOptions } from '@/core/blocks'

const source = optionSource(() =>
  erpApi.anyCode.post<{ id: number; value: string }[]>('product/dict/getData', undefined, {
    getData: { dictType: 15, code: 'PROCUCT_TYPE' },
  }),
)

/** The products that help and release notes are written about: as a choice, and by their ids. */
export function useDescribedProducts() {
  const products = useOptions(source)
  const options = computed(() => choicesOf(products.items, 'value', 'id'))
  const nameOf = (id: unknown) => options.value.find(({ value }) => String(value) === String(id))?.label
  return { options, nameOf }
}
