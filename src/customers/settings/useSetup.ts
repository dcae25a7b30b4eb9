import { computed, reactive } from 'vue'
import { useOptions, useShown } from '@/core/blocks'
import { inTurn } from '@/core/helpers/turns'
import { crmSetup, loadCrmSetup, saveCrmSetup, type CrmSetup } from '../crmSetup.api'

/** The store's settings, fresh at every showing. What is saved holds at once for all screens of the window. */
export function useSetup(okText: string) {
  const source = useOptions(crmSetup)
  useShown(() => source.loading || source.reload())

  /** What was changed here goes out again with every further change, as it stands by then: a colleague's change stays. */
  const changed = new Set<keyof CrmSetup>()
  async function changedBefore(): Promise<CrmSetup> {
    const now = changed.size ? await loadCrmSetup() : undefined
    return now?.ok ? Object.fromEntries([...changed].map((name) => [name, now.data[name]])) : {}
  }

  /** One after the other: each takes along what the one before it has left. */
  const saving = inTurn()
  const save = (changes: CrmSetup) =>
    saving(async () => {
      const result = await saveCrmSetup({ ...(await changedBefore()), ...changes }, okText)
      if (!result.ok) return result
      for (const name of Object.keys(changes)) changed.add(name as keyof CrmSetup)
      await source.reload()
      return result
    })

  const record = computed(() => source.items[0])
  return reactive({ record, failed: computed(() => !record.value && !source.loading), save })
}

export type Setup = ReturnType<typeof useSetup>
