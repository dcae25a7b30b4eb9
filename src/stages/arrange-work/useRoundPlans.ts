import { shallowReactive } from 'vue'
import { changeLaterWork, withMain, type ClerkEntry, type LaterWork, type PlannedDate } from '@/common/rounds'
import { useList, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { loadOpenWork, loadPlans, type ListedRound, type PlannedStaff, type RoundPlan } from './arrangeWork.api'

interface Edit {
  /** As the service has it: loaded, or saved since. */
  was: LaterWork
  work: LaterWork
  /** What was tried last. */
  tried?: LaterWork
  /** What may be stored by now, since its save got no answer. */
  sent?: LaterWork
}

/**
 * The plans of some rounds, saved at every change. A save carries its whole row, so saves go one after the other, and
 * no load replaces a change that is still to be saved.
 */
export function useRoundPlans(rounds: readonly ListedRound[]) {
  const plans = useList(() => loadPlans(rounds))
  const openWork = usePagedList({ load: loadOpenWork })

  /** By `arrangeNum`: what is shown in place of the loaded plan. */
  const edits = shallowReactive(new Map<string, Edit>())
  const saving = inTurn()

  const editOf = ({ arrangeNum, orderArrangeControlInfo: was }: RoundPlan): Edit =>
    edits.get(arrangeNum) ?? { was, work: was }
  const workOf = (row: RoundPlan) => editOf(row).work
  /** As the list told it. */
  function roundOf({ orderArrangeControlInfo: { orderArrangeControl } }: RoundPlan): ListedRound {
    const { orderId, growNum } = orderArrangeControl
    return rounds.find((one) => one.orderId === orderId && one.growNum === growNum) ?? orderArrangeControl
  }

  function endSaved() {
    for (const [round, { was, work }] of edits) if (work === was) edits.delete(round)
  }
  async function reload() {
    await Promise.all([plans.refresh(), openWork.refresh()])
    if (!plans.failed) endSaved()
  }

  /** The shown plans are out of date, and a save of one would undo the batch: none is offered until they are loaded. */
  async function reloadAfterBatch() {
    endSaved()
    await Promise.all([plans.reload(), openWork.refresh()])
    if (plans.failed) plans.rows = []
  }

  function change(row: RoundPlan, fields: Partial<LaterWork>) {
    const edit = shallowReactive(editOf(row))
    edit.work = { ...edit.work, ...fields }
    edits.set(row.arrangeNum, edit)
  }

  function save(row: RoundPlan) {
    const edit = editOf(row)
    const { work } = edit
    if (work === edit.was) return
    void saving(async () => {
      const result = (await changeLaterWork(edit.was, work, edit.sent))?.result
      edit.tried = work
      if (!result?.ok) {
        if (result?.why === 'failed') edit.sent = work
        return
      }
      Object.assign(edit, { was: work, sent: undefined })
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
    isRefused(row: RoundPlan) {
      const { was, work, tried } = editOf(row)
      return work !== was && work === tried
    },
    whenSaved: () => saving(async () => {}),
    setStaff(row: RoundPlan, list: PlannedStaff, staff: ClerkEntry[]) {
      change(row, { [list]: withMain(staff) })
      save(row)
    },
    /** While the calendar is open; `save` follows when it closes. */
    setDate(row: RoundPlan, field: PlannedDate, date: string) {
      change(row, { orderArrangeControl: { ...workOf(row).orderArrangeControl, [field]: date } })
    },
  }
}
