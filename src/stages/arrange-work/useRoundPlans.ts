import { shallowReactive } from 'vue'
import { changeLaterWork, withMain, type ClerkEntry, type LaterWork, type PlannedDate } from '@/common/rounds'
import { useList, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { loadOpenWork, loadPlans, type ListedRound, type PlannedStaff, type RoundPlan } from './arrangeWork.api'

/**
 * The plans of some rounds, saved at every change. A save carries its whole row, so saves go one after the other, and
 * no load replaces a change that is still to be saved.
 */
export function useRoundPlans(rounds: readonly ListedRound[]) {
  const plans = useList(() => loadPlans(rounds))
  const openWork = usePagedList({ load: loadOpenWork })

  /** By `arrangeNum`: what is shown in place of the loaded plan. */
  const edits = shallowReactive(new Map<string, LaterWork>())
  const answers = shallowReactive(new Map<LaterWork, 'saved' | 'refused'>())
  const saving = inTurn()

  const workOf = (row: RoundPlan) => edits.get(row.arrangeNum) ?? row.orderArrangeControlInfo
  /** As the list told it. */
  function roundOf({ orderArrangeControlInfo: { orderArrangeControl } }: RoundPlan): ListedRound {
    const { orderId, growNum } = orderArrangeControl
    return rounds.find((one) => one.orderId === orderId && one.growNum === growNum) ?? orderArrangeControl
  }

  async function reload() {
    await Promise.all([plans.refresh(), openWork.refresh()])
    if (plans.failed) return
    for (const [round, work] of edits) if (answers.has(work)) edits.delete(round)
  }

  /** The shown plans are out of date, and a save of one would undo the batch: none is offered until they are loaded. */
  async function reloadAfterBatch() {
    edits.clear()
    await Promise.all([plans.reload(), openWork.refresh()])
    if (plans.failed) plans.rows = []
  }

  function save(row: RoundPlan) {
    const work = workOf(row)
    void saving(async () => {
      const result = (await changeLaterWork(row.orderArrangeControlInfo, work))?.result
      answers.set(work, result?.ok ? 'saved' : 'refused')
      if (!result?.ok) return
      toast.success(result.msg || '保存成功')
      await reload()
    })
  }

  return {
    plans,
    openWork,
    workOf,
    roundOf,
    reloadAfterBatch,
    save,
    isRefused: (row: RoundPlan) => answers.get(workOf(row)) === 'refused',
    whenSaved: () => saving(async () => {}),
    setStaff(row: RoundPlan, list: PlannedStaff, staff: ClerkEntry[]) {
      edits.set(row.arrangeNum, { ...workOf(row), [list]: withMain(staff) })
      save(row)
    },
    /** While the calendar is open; `save` follows when it closes. */
    setDate(row: RoundPlan, field: PlannedDate, date: string) {
      const work = workOf(row)
      edits.set(row.arrangeNum, { ...work, orderArrangeControl: { ...work.orderArrangeControl, [field]: date } })
    },
  }
}
