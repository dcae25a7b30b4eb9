import { sendChange } from '@/core/blocks'
import {
  clerkNames,
  clerksOf,
  laterWorkTitles,
  plannedTitles,
  roundKeyOf,
  withMain,
  type ClerkEntry,
  type LaterWork,
  type LaterWorkList,
} from './round'
import { saveLaterWork } from './rounds.api'
import { takeInRound } from './takeInRound'

const lists = Object.keys(laterWorkTitles) as LaterWorkList[]
const withStaff = (
  work: LaterWork,
  change: (clerks: readonly ClerkEntry[], list: LaterWorkList) => ClerkEntry[],
): LaterWork => ({
  ...work,
  ...Object.fromEntries(lists.map((list) => [list, change(work[list] ?? [], list)])),
})

const labels = {
  ...laterWorkTitles,
  ...Object.fromEntries(Object.entries(plannedTitles).map(([field, title]) => [`orderArrangeControl.${field}`, title])),
}
/** Only some answers tell the stores of staff, which would look like a colleague's change. */
const people = (clerks: readonly ClerkEntry[]): ClerkEntry[] =>
  clerks.map(({ clerkId, clerkName }) => ({ clerkId, clerkName }))
const texts = Object.fromEntries(lists.map((list) => [list, clerkNames]))

/**
 * Saves the planned work of a round, which goes out whole: what colleagues have planned since `was` was loaded stays. What was
 * `sent` last is the user's own, also if its answer got lost. Gives the service's answer with the work as it was saved;
 * undefined when nothing was sent.
 */
export async function changeLaterWork(was: LaterWork, mine: LaterWork, sent = was) {
  let stored = was
  const taken = await takeInRound({
    key: roundKeyOf(was.orderArrangeControl),
    was: withStaff(was, people),
    mine: withStaff(mine, people),
    sent: withStaff(sent, people),
    formOf({ arrangeControlInfo }) {
      stored = arrangeControlInfo
      return withStaff(stored, people)
    },
    labels,
    texts,
    staffIn: Object.fromEntries(lists.map((list) => [list, list])),
  })
  if (!taken) return undefined
  const whole = (clerks: readonly ClerkEntry[], list: LaterWorkList) =>
    withMain(clerks, Boolean, [...(stored[list] ?? []), ...(mine[list] ?? [])])
  const shown = (work: LaterWork) => withStaff(work, (clerks, list) => clerksOf(whole(clerks, list)))
  const result = await sendChange(saveLaterWork(withStaff(taken.mine, whole)))
  return { result, was: shown(taken.was), work: shown(taken.mine) }
}
