import { shallowRef } from 'vue'
import { useRoute, useRouter, type LocationQuery } from 'vue-router'
import { useLink } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { mayCloseTabs } from '@/core/unsavedWork'

/** The query by which a kept screen knows its order. Another one gets another `key`, if unsaved changes may go. */
export function useLinkedOrder() {
  const router = useRouter()
  const { path, name, query: firstQuery } = useRoute()

  const shown = shallowRef<{ key: string; query: LocationQuery }>()
  const show = (query: LocationQuery) => (shown.value = { key: String(Date.now()), query })
  if (firstQuery.orderId) show(firstQuery)

  useLink(async (query) => {
    if (!query.orderId || isEqual(query, shown.value?.query)) return
    if (await mayCloseTabs([String(name)])) show(query)
    else await router.replace({ path, query: shown.value!.query })
  })
  return shown
}
