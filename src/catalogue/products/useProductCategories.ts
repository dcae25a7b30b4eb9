import { computed, reactive } from 'vue'
import { useList } from '@/core/blocks'
import { mapData } from '@/core/request'
import { loadProductCategories, productTypeOptions } from '@/common/products'

/** The store's product categories with their types, for everything on the page that shows them. */
export function useProductCategories() {
  const replies = useList(async () => mapData(await loadProductCategories(), (reply) => [reply]))
  const reply = computed(() => (replies.failed ? undefined : replies.rows[0]))

  return reactive({
    loading: computed(() => replies.loading),
    reply,
    options: computed(() => (reply.value ? productTypeOptions(reply.value) : [])),
    reload: replies.reload,
  })
}

export type CategoryList = ReturnType<typeof useProductCategories>
