import { computed, reactive } from 'vue'
import { choicesOf, useList } from '@/core/blocks'
import { loadSharedLabels } from './labels.api'

/** Records keep their labels as ",3,7,"; without any as ",,". */
export const idsIn = (labelIds: string | null | undefined) => (labelIds ?? '').split(',').map(Number).filter(Boolean)
export const labelIdsOf = (ids: number[]) => `,${ids.join()},`

/** The labels of the contents that the operator publishes for all stores: to search by, to read, and for `LabelsField`. */
export function useSharedLabels() {
  const list = useList(() => loadSharedLabels())
  return reactive({
    options: computed(() => choicesOf(list.rows, 'scheduleLabel', 'id')),
    /** The names behind a record's `labelIds`; a label that is gone has none. */
    namesOf: (labelIds: string | null) =>
      idsIn(labelIds).flatMap((id) => list.rows.find((label) => label.id === id)?.scheduleLabel ?? []),
    reload: list.reload,
  })
}
export type SharedLabels = ReturnType<typeof useSharedLabels>
