import { ElMessageBox } from 'element-plus'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import { loadPackage } from '@/common/packageRounds'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import type { CallResult } from '@/core/request'
import { addGrowthOrder } from '@test/orders'
import { dayAfter } from '@test/schedule'
import { openStudio, type Studio } from '@test/screen'
import { updateArrangement } from '../order-editor/orderEditor.api'
import { addRoundAt, addSpot, moveRound, takePackage } from '../order/changes'
import type { OrderPackage } from '../order/document'
import { arrangementPartOf, flatOrderOf } from '../order/flatOrderOf'
import { linesOf, type Order } from '../order/order'
import { loadOrder, updateOrder } from '../order/order.api'
import { useSharedSave } from './useSharedSave'

let studio: Studio
const asked = () => vi.mocked(ElMessageBox.confirm).mock.calls.map(([text]) => text)
const told = vi.fn()
beforeEach(() => {
  studio = openStudio()
  vi.spyOn(ElMessageBox, 'confirm').mockReset().mockRejectedValue('close')
  for (const kind of ['info', 'warning'] as const) vi.spyOn(toast, kind).mockImplementation(told)
  told.mockReset()
})

async function done<T>(call: Promise<CallResult<T>>) {
  const result = await call
  if (!result.ok) throw new Error(result.msg)
  return result.data
}

/** One of several people who have the same order open. */
async function openOrder(id: number) {
  const stored = await done(loadOrder(id))
  const [order, loaded] = [ref(copyOf(stored)), shallowRef<Order | undefined>(stored)]
  const { save } = useSharedSave(id, order, loaded)
  return {
    order,
    save: () => save((now, before) => updateOrder(flatOrderOf(now, before))),
    saveTime: () => save((now) => updateArrangement(arrangementPartOf(now, ''))),
  }
}
/** What is in each shooting, by its first place. */
const contents = ({ rounds }: Order) =>
  rounds.map(({ spots, products }) =>
    [...spots, ...products].map((line) => ('scenicName' in line ? line.scenicName : line.productName)),
  )

const beach = { id: 5, scenicName: '海边' }
const [first, second, third] = [
  ['云朵摇篮', '百天纪念绘本'],
  ['奶油客厅', '彩虹水晶册', '3D 手足印'],
  ['森林小屋', '中式书房', '星空圣经册', '照片墙九件套'],
]

test.each<[string, string, (order: Order) => unknown, (order: Order) => unknown, string[][]]>([
  [
    'exchanges two shootings',
    'takes out a product',
    (order) => moveRound(order, 1, 0),
    ({ rounds }) => rounds[1]!.products.shift(),
    [['奶油客厅', '3D 手足印'], first!, third!],
  ],
  [
    'deletes the first shooting',
    'adds a place to the second',
    ({ rounds }) => rounds.shift(),
    ({ rounds }) => addSpot(rounds[1]!, rounds[1]!.spots[0]!, beach),
    [['奶油客厅', '海边', '彩虹水晶册', '3D 手足印'], third!],
  ],
  [
    'deletes the first shooting',
    'takes out a product of the last',
    ({ rounds }) => rounds.shift(),
    ({ rounds }) => rounds[2]!.products.pop(),
    [second!, third!.slice(0, 3)],
  ],
  [
    'deletes the first shooting',
    'removes the last',
    ({ rounds }) => rounds.shift(),
    ({ rounds }) => rounds.pop(),
    [second!],
  ],
  [
    'deletes the first shooting',
    'writes a remark on the second',
    ({ rounds }) => rounds.shift(),
    ({ rounds }) => (rounds[1]!.products[0]!.remark = '加急'),
    [second!, third!],
  ],
])('a colleague %s while the user %s: nobody is asked, and both happens', async (_, __, theirs, own, expected) => {
  const { id } = addGrowthOrder(studio)
  const [mine, colleague] = [await openOrder(id), await openOrder(id)]
  theirs(colleague.order.value)
  await done(colleague.save())
  told.mockReset()
  own(mine.order.value)
  await done(mine.save())
  expect(asked()).toEqual([])
  expect(contents(await done(loadOrder(id)))).toEqual(expected)
})

const booking = { day: dayAfter(5), start: '09:00', end: '10:00', dayId: '' as const }
/** A save that is done, though neither its answer nor the look after it arrives. */
async function loseAnswer(path: string, save: () => Promise<CallResult<unknown>>) {
  let reconnect = () => {}
  const answer = studio.answer(path, () => void (reconnect = studio.cutOff('getOrderInfo')))
  studio.loseAnswer(path)
  expect((await save()).ok).toBe(false)
  answer()
  reconnect()
}

test("a save with a new shooting whose answer is lost is nobody else's, whatever is typed on", async () => {
  const { id } = addGrowthOrder(studio)
  const mine = await openOrder(id)
  addRoundAt(mine.order.value, beach as never)
  await loseAnswer('updateOrderInfo', mine.save)
  mine.order.value.rounds[3]!.spots[0]!.remark = '日落'
  mine.order.value.head.remark = '再改'
  await done(mine.save())
  expect([asked(), told.mock.calls]).toEqual([[], []])
  const stored = await done(loadOrder(id))
  expect(contents(stored)).toEqual([first, second, third, ['海边']])
  expect([stored.rounds[3]!.spots[0]!.remark, stored.head.remark]).toEqual(['日落', '再改'])
})

test('nor is a time that was booked without an answer, when another one is chosen', async () => {
  const { id } = addGrowthOrder(studio)
  const mine = await openOrder(id)
  mine.order.value.head.booking = booking
  await loseAnswer('updateOrderArrange', mine.saveTime)
  mine.order.value.head.booking = { ...booking, start: '14:00', end: '15:00' }
  await done(mine.saveTime())
  expect([asked(), told.mock.calls]).toEqual([[], []])
  expect((await done(loadOrder(id))).rounds[0]!.spots[0]!.booking.start).toBe('14:00')
})

/** The photographer is done with the first shooting. */
function endFirst(orderId: number) {
  const spots = studio.records.collection('arrangements')
  for (const { id } of spots.where({ orderId, growNum: 1 })) spots.patch(id, { photographerStatus: 1 })
}

test('a time that was chosen for a shooting is never booked for the one that has taken its place', async () => {
  const { id } = addGrowthOrder(studio)
  const [mine, colleague] = [await openOrder(id), await openOrder(id)]
  mine.order.value.head.booking = booking
  moveRound(colleague.order.value, 1, 0)
  await done(colleague.save())
  expect((await mine.saveTime()).ok).toBe(false)
  expect(linesOf(await done(loadOrder(id)), 'spots').some((spot) => spot.booking.day === booking.day)).toBe(false)
})

test('nor for the one after it', async () => {
  const { id } = addGrowthOrder(studio)
  const mine = await openOrder(id)
  mine.order.value.head.booking = booking
  mine.order.value.head.photoPeoNum = 5
  endFirst(id)
  const before = await done(loadOrder(id))
  expect((await mine.saveTime()).ok).toBe(false)
  expect(told.mock.calls).toEqual([[expect.stringContaining('已显示最新的拍摄预约')]])
  expect(mine.order.value.head).toMatchObject({ growNum: 2, photoPeoNum: 5, booking: before.head.booking })

  mine.order.value.head.booking = booking
  await done(mine.saveTime())
  const days = linesOf(await done(loadOrder(id)), 'spots').map((spot) => spot.booking.day)
  expect(days).toEqual([linesOf(before, 'spots')[0]!.booking.day, booking.day, '', ''])
})

test.each([true, false])(
  'a shooting that ends while another package is chosen stays; it was booked: %s',
  async (isBooked) => {
    const { id } = addGrowthOrder(studio)
    const spots = studio.records.collection('arrangements')
    const photographerStartDate = isBooked ? `${dayAfter(0)} 09:00:00` : ''
    spots.patch(spots.where({ orderId: id })[0]!.id, { photographerStartDate })
    const mine = await openOrder(id)
    const another = studio.records.collection('packages').where({ seryName: '五年成长陪伴' })[0]!
    const offer = (await done(loadPackage<OrderPackage>(another.id)))!
    takePackage(mine.order.value, another.id, offer)
    endFirst(id)
    if (!isBooked) {
      expect((await mine.save()).ok).toBe(false)
      expect(told.mock.calls).toEqual([[expect.stringContaining('已显示最新的套系')]])
      takePackage(mine.order.value, another.id, offer)
      told.mockReset()
    }
    await done(mine.save())
    expect([asked(), told.mock.calls]).toEqual([[], []])
    const stored = await done(loadOrder(id))
    expect([stored.head.seryName, stored.rounds[0]!.spots[0]!.shooting]).toEqual(['五年成长陪伴', 1])
  },
)
