import { expect, test } from 'vitest'
import { changeStage, stageStates } from '../orders/records'
import { openRecords } from '../studio'
import { allocate } from './allocate'

test('a retoucher earns from earlier payments once the work is done, once, and not after a reset', () => {
  const records = openRecords()
  const round = records.collection('rounds').where({ orderId: 7, growNum: 1 })[0]!
  const shares = () => records.collection('flows').where({ orderId: 7, status: 1 })[0]!.achievements
  const before = shares()

  changeStage(records, round.id, 'beginner', { status: stageStates.done })
  allocate(records, round, 'beginner')
  allocate(records, round, 'beginner')
  const { clerkId } = round.stages.beginner.clerks[0]!
  expect(shares()).toMatchObject([...before, { clerkId, clerkType: 9, achievementType: 1, achievementAmount: 6 }])

  changeStage(records, round.id, 'beginner', { status: stageStates.waiting })
  allocate(records, round, 'beginner')
  expect(shares()).toEqual(before)
})
