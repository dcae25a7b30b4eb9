import { computed, reactive } from 'vue'
import { loadProductCategories, productTypeOptions } from '@/common/products'
import { useLoaded } from '@/core/blocks'

/** The store's product categories with their types, for everything on the page that shows them. */
export function useProductCategories() {
  const loaded = useLoaded(loadProductCategories)
  const reply = computed(() => (loaded.failed ? undefined : loaded.record))

  return reactive({
    loading: computed(() => loaded.loading),
    reply,
    options: computed(() => (reply.value ? productTypeOptions(reply.value) : [])),
    reload: loaded.reload,
  })
}

export type CategoryList = ReturnType<typeof useProductCategories>
