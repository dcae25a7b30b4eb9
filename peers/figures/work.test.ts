import { expect, test } from 'vitest'
import { stageStates } from '../../facts/orders'
import { changeStage, staffOf } from '../common/orders/records'
import { demoOrder } from '../orders/demoOrder'
import { openRecords } from '../studio'
import { workKinds, workLines, type WorkKind } from './work'

/** What the staff of an order have done, in pieces. */
function openOrder() {
  const records = openRecords()
  const { id: orderId } = demoOrder(records, 'reworked')
  const [round] = records.collection('rounds').where({ orderId })
  const done = (...kinds: WorkKind[]) =>
    workLines(records)
      .filter((line) => line.order.id === orderId && line.finished && kinds.includes(line.kind))
      .map(({ kind, clerkId, pieces }) => [kind, clerkId, pieces])
  return {
    records,
    round: round!,
    done,
    staff: (...ids: number[]) =>
      staffOf(
        records,
        ids.map((clerkId) => ({ clerkId })),
      ),
  }
}

test('the first of a shooting’s staff leads it; each works at every spot', () => {
  const { records, round, done, staff } = openOrder()
  const [spot] = records.collection('arrangements').where({ orderId: round.orderId })
  records.collection('arrangements').patch(spot!.id, {
    photographerClerks: staff(6, 7),
    photoAssistantClerks: staff(30, 31),
    finished: '2026-01-05 12:00:00',
  })
  expect(done('photographer', 'secondPhotographer', 'photoAssistant').slice(0, 4)).toEqual([
    ['photographer', 6, 1],
    ['secondPhotographer', 7, 1],
    ['photoAssistant', 30, 1],
    ['photoAssistant', 31, 1],
  ])
})

test('photos count once, however many people shared them, and not before they are done', () => {
  const { records, round, done, staff } = openOrder()
  const photos = records.collection('photos').where({ orderId: round.orderId, growNum: 1, status: 3 })
  expect(done('refiner')).toEqual([['refiner', round.stages.refiner.clerks[0]!.clerkId, photos.length]])
  for (const { id } of photos) records.collection('photos').remove(id)
  records.collection('rounds').patch(round.id, { refinedNum: 11 })
  changeStage(records, round.id, 'refiner', { clerks: staff(16, 17, 26) })
  expect(done('refiner')).toEqual([
    ['refiner', 16, 4],
    ['refiner', 17, 4],
    ['refiner', 26, 3],
  ])
  changeStage(records, round.id, 'refiner', { status: stageStates.waiting, finished: '' })
  expect(done('refiner')).toEqual([])
})

test('every code that pages ask with means one kind of work', () => {
  for (const code of ['share', 'rated', 'analysed'] as const) {
    const codes = Object.values(workKinds).flatMap((kind) => (code in kind ? [kind[code as never]] : []))
    expect(new Set(codes).size).toBe(codes.length)
  }
})
