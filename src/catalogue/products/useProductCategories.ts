import { computed, reactive, ref, shallowRef } from 'vue'
import { useLatest } from '@/core/blocks'
import { loadProductCategories, productTypeOptions, type ProductCategories } from '@/common/products'

/** The store's product categories with their types, for everything on the page that shows them. */
export function useProductCategories() {
  const reply = shallowRef<ProductCategories>()
  const loading = ref(false)
  const latest = useLatest()

  async function reload() {
    loading.value = true
    const result = await latest(loadProductCategories())
    if (!result) return
    loading.value = false
    reply.value = result.ok ? result.data : undefined
  }
  void reload()

  return reactive({
    loading,
    reply,
    options: computed(() => (reply.value ? productTypeOptions(reply.value) : [])),
    reload,
  })
}

export type CategoryList = ReturnType<typeof useProductCategories>
