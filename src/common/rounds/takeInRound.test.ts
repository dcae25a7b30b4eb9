import { expect, test } from 'vitest'
import { pressInBox, toasts } from '@test/page'
import { unbookedOrder } from '@test/schedule'
import { openStudio } from '@test/screen'
import { changeLaterWork, loadRound } from '.'

const [first, other] = [
  { clerkId: 6, clerkName: '何嘉树', storeId: 1 },
  { clerkId: 7, clerkName: '唐一鸣', storeId: 1 },
]

/** Another retoucher for a round whose retouch is finished; its customer has looked at it with this result. */
async function replaceRetoucher(look: number, prepare?: (studio: ReturnType<typeof openStudio>) => unknown) {
  const studio = openStudio()
  const { key } = unbookedOrder(studio.records)
  const rounds = studio.records.collection('rounds')
  const { id, stages } = rounds.where(key)[0]!
  const refiner = { ...stages.refiner, status: 1, clerks: [first!] }
  rounds.patch(id, { stages: { ...stages, refiner, lookRefiner: { ...stages.lookRefiner, status: look } } })
  const round = await loadRound(key)
  const was = round.ok && round.data.arrangeControlInfo
  if (!was) throw new Error('no round')
  prepare?.(studio)
  studio.accept('updateOrderArrangeControl')
  const saving = changeLaterWork(was, { ...was, refinerClerks: [other!], designerClerks: [other!] })
  return { saving, sent: () => studio.sent('updateOrderArrangeControl') }
}

test.each([
  ['accepted it', 1, first],
  ['sent it back: whoever mends it is another one', 2, other],
])('finished work keeps its staff, unless the customer has %s', async (_, look, retoucher) => {
  const { saving, sent } = await replaceRetoucher(look)
  await saving
  expect(sent()).toMatchObject([{ refinerClerks: [{ clerkId: retoucher!.clerkId }], designerClerks: [{ clerkId: 7 }] }])
  expect(toasts().includes('精修师的工作已完成，人员保持不变')).toBe(retoucher === first)
})

test('where the service keeps to itself what is finished, the user decides; where it can’t be reached, nothing is saved', async () => {
  const refused = await replaceRetoucher(0, ({ refuse }) => refuse('getOrderByGrowNum', '没有权限'))
  await pressInBox('取消')
  await refused.saving
  const unknown = await replaceRetoucher(0, ({ cutOff }) => cutOff('getOrderByGrowNum'))
  await unknown.saving
  expect([refused.sent(), unknown.sent(), toasts().at(-1)]).toEqual([[], [], '没有查到后期工作的进度，请稍后重试'])
})
