import { useAnswer } from '@/core/blocks'
import { loadFailures } from './failureRecords.api'

/** Shows the files that failed in a task of the image server, and ends when the user has seen them. */
export function useFailureRecords() {
  const show = useAnswer(() => import('./FailureRecords.vue'))
  return async ({ id }: { id: number | string }) => {
    const result = await loadFailures(id)
    if (result.ok) await show({ records: result.data ?? [] })
  }
}
