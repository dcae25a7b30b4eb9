import { stageIs, type OrderRow } from '@/common/order-lists'
import { loadRoundRow } from '@/common/rounds'
import { useAnswer, useLatest, useRowMenu } from '@/core/blocks'
import type { StageScreen } from '../stage-list/useStageList'
import { resets, resetTitles, type ResetKind } from './resets'
import type { RoundState } from './stageReset.api'

/** For a grid's `@menu`: the right button on the status or the finish time of finished work offers to reset it. */
export function useStageReset({ stage, list, can }: StageScreen) {
  const showMenu = useRowMenu()
  const latest = useLatest()
  const open = useAnswer(() => import('./StageReset.vue'))

  return async function offerReset(row: OrderRow, event: MouseEvent) {
    const field = (event.target as Element).closest('td')?.dataset.field
    const reset = resets.find((one) => one.list === stage.key && (one.status === field || one.date === field))
    if (!reset) return
    event.preventDefault()
    const kind: ResetKind = reset.status === field ? 'status' : 'date'
    const isDone = (round: RoundState) => stageIs(round[reset.status], 'done')
    if (!can(`${stage.key}_${kind === 'status' ? 'resetStatus' : 'resetTime'}`) || !isDone(row)) return

    const current = await latest(loadRoundRow<RoundState>(row))
    if (!current?.ok) return
    if (!isDone(current.data)) return list.reload() // a colleague was faster
    const run = async () => (await open({ round: current.data, reset, kind })) && list.reload()
    showMenu(event, [{ text: resetTitles[kind], run }])
  }
}
