import { ref } from 'vue'
import { useList } from '@/core/blocks'
import { mapData } from '@/core/request'
import { findProducts, type CatalogueProduct } from './products.api'

export function useProductChoice() {
  const searchText = ref('')
  const typeIds = ref<number[]>([])
  const offers = useList(
    async () =>
      mapData(await findProducts(searchText.value, typeIds.value), (products) =>
        products.toSorted((a, b) => a.productName.localeCompare(b.productName, 'zh-CN')),
      ),
    { about: () => typeIds.value },
  )

  const chosen = ref<CatalogueProduct[]>([])
  return {
    searchText,
    typeIds,
    offers,
    chosen,
    /** Chosen products stay on offer: they can be chosen again. */
    add(products: CatalogueProduct[]) {
      chosen.value = [...chosen.value, ...products.map((product) => ({ ...product }))]
    },
    remove(products: CatalogueProduct[]) {
      chosen.value = chosen.value.filter((product) => !products.includes(product))
    },
  }
}
