import { sendChange, takeInChanges } from '@/core/blocks'
import { mapData } from '@/core/request'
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
import { loadRound, saveLaterWork } from './rounds.api'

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
const texts = Object.fromEntries(lists.map((list) => [list, clerkNames]))

/**
 * Saves the planned work of a round, which goes out whole: what colleagues have planned since `was` was loaded stays.
 * Gives the service's answer with the work as it was saved; undefined when nothing was sent.
 */
export async function changeLaterWork(was: LaterWork, mine: LaterWork) {
  let stored = was
  const read = async () =>
    mapData(await loadRound(roundKeyOf(was.orderArrangeControl)), ({ arrangeControlInfo }) => {
      stored = arrangeControlInfo
      return withStaff(stored, clerksOf)
    })
  const taken = await takeInChanges({
    was: withStaff(was, clerksOf),
    mine: withStaff(mine, clerksOf),
    read,
    labels,
    texts,
  })
  if (!taken) return undefined
  const result = await sendChange(
    saveLaterWork(withStaff(taken.mine, (clerks, list) => withMain(clerks, Boolean, stored[list]))),
  )
  return { result, was: taken.was, work: taken.mine }
}
