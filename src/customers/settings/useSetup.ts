import { computed, reactive } from 'vue'
import { useOptions, useShown } from '@/core/blocks'
import { crmSetup, saveCrmSetup, type CrmSetup } from '../crmSetup.api'

/** The store's settings, fresh at every showing. What is saved holds at once for all screens of the window. */
export function useSetup(okText: string) {
  const source = useOptions(crmSetup)
  useShown(() => source.loading || source.reload())

  async function save(changes: CrmSetup) {
    const result = await saveCrmSetup(changes, okText)
    if (result.ok) await source.reload()
    return result
  }

  const record = computed(() => source.items[0])
  return reactive({ record, failed: computed(() => !record.value && !source.loading), save })
}

export type Setup = ReturnType<typeof useSetup>
