import { expect, test } from 'vitest'
import { storedRights } from '@/core/session'
import { pressInBox, toasts } from '@test/page'
import { unbookedOrder } from '@test/schedule'
import { openStudio } from '@test/screen'
import { changeLaterWork, loadRound } from '.'

const first = { clerkId: 6, clerkName: '何嘉树', storeId: 1 }
const other = { clerkId: 7, clerkName: '唐一鸣', storeId: 1 }

interface Finished {
  /** The state of the customer's look at it. */
  look?: number
  clerks?: (typeof first)[]
  mayReset?: number
  prepare?: (studio: ReturnType<typeof openStudio>) => unknown
  /** The user has chosen them before, but got no answer, and is back at another one. */
  tried?: (typeof first)[]
}

/** Another retoucher for a round whose retouch is finished. */
async function replaceRetoucher({ look = 0, clerks = [first], mayReset = 0, prepare, tried }: Finished = {}) {
  const studio = openStudio({ as: '前台' })
  const { key } = unbookedOrder(studio.records)
  const rounds = studio.records.collection('rounds')
  const { id, stages } = rounds.where(key)[0]!
  const refiner = { ...stages.refiner, status: 1, clerks }
  rounds.patch(id, { stages: { ...stages, refiner, lookRefiner: { ...stages.lookRefiner, status: look } } })
  storedRights.set({ exquisiteRepair_resetStatus: mayReset })
  const round = await loadRound(key)
  const was = round.ok && round.data.arrangeControlInfo
  if (!was) throw new Error('no round')
  prepare?.(studio)
  studio.accept('updateOrderArrangeControl')
  const before = tried ? { ...was, refinerClerks: [other] } : was
  const saving = changeLaterWork(
    before,
    { ...was, refinerClerks: [other], designerClerks: [other] },
    tried && { ...was, refinerClerks: tried },
  )
  return { saving, sent: () => studio.sent('updateOrderArrangeControl') }
}

test.each<[string, Finished, typeof first]>([
  ['the customer has accepted it', { look: 1 }, first],
  ['the customer has sent it back: whoever mends it is another one', { look: 2 }, other],
  ['an answer got lost, and the one before is chosen again', { tried: [first] }, first],
  ['nobody was named', { clerks: [] }, other],
  ['the user may reset it, and corrects who it was', { mayReset: 1 }, other],
])('who retouches a finished round where %s', async (_, round, retoucher) => {
  const { saving, sent } = await replaceRetoucher(round)
  await saving
  expect(sent()).toMatchObject([{ refinerClerks: [{ clerkId: retoucher.clerkId }], designerClerks: [{ clerkId: 7 }] }])
  expect(toasts().includes('精修师的工作已完成，人员保持不变')).toBe(retoucher === first)
})

test('where the service keeps to itself what is finished, the user decides; where it can’t be reached, nothing is saved', async () => {
  const refused = await replaceRetoucher({ prepare: ({ refuse }) => refuse('getOrderByGrowNum', '没有权限') })
  await pressInBox('取消')
  await refused.saving
  const unknown = await replaceRetoucher({ prepare: ({ cutOff }) => cutOff('getOrderByGrowNum') })
  await unknown.saving
  expect([refused.sent(), unknown.sent(), toasts().at(-1)]).toEqual([[], [], '没有查到后期工作的进度，请稍后重试'])
})
