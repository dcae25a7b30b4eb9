import { ref, shallowRef } from 'vue'
import { useLatest } from '../../blocks'
import { findProducts, type CatalogueProduct } from './products.api'

/** A line of the two lists. A product can be chosen several times, so lines have keys of their own. */
export interface ProductLine extends CatalogueProduct {
  key: number
}

export function useProductChoice() {
  let nextKey = 0
  const lineOf = (product: CatalogueProduct): ProductLine => ({ ...product, key: nextKey++ })

  const searchText = ref('')
  const typeIds = ref<number[]>([])
  const offered = shallowRef<ProductLine[]>([])
  const loading = ref(false)
  const latest = useLatest()

  async function search() {
    loading.value = true
    const result = await latest(findProducts(searchText.value, typeIds.value))
    if (!result) return
    loading.value = false
    if (!result.ok || !result.data) return
    offered.value = result.data.map(lineOf).sort((a, b) => a.productName.localeCompare(b.productName, 'zh-CN'))
  }

  const chosen = shallowRef<ProductLine[]>([])
  return {
    searchText,
    typeIds,
    offered,
    loading,
    search,
    chosen,
    /** Chosen products stay on offer. */
    add(lines: ProductLine[]) {
      chosen.value = [...chosen.value, ...lines.map(lineOf)]
    },
    remove(lines: ProductLine[]) {
      chosen.value = chosen.value.filter((line) => !lines.includes(line))
    },
  }
}
