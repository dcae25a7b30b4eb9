import { useAnswer } from '@/core/blocks'
import { inTurn } from '@/core/helpers/turns'
import { afterTyping, whileBusy } from '@/core/presses'
import { loadFailures } from './failureRecords.api'

/** Shows the files that failed in a task of the image server, after those of the last one, and ends when the user has seen them. */
export function useFailureRecords() {
  const show = useAnswer(() => import('./FailureRecords.vue'))
  const turn = inTurn()
  async function showOf(id: number | string) {
    const result = await loadFailures(id)
    if (result.ok) await afterTyping(() => show({ records: result.data ?? [] }))
  }
  return ({ id }: { id: number | string }) => whileBusy(() => turn(() => showOf(id)))
}
