import { expect, test } from 'vitest'
import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { askStudio } from '../../test/askStudio'
import { keyOf, roundOf } from '../common/orders/records'
import { addCopies, selectionOf } from '../common/selection/copies'
import { addDemoOrder } from '../orders/demoOrder'
import { addDemoPhotos } from '../stages/demoPhotos'

function shooting() {
  const { records, ask } = askStudio()
  const add = () => keyOf({ orderId: addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[7, -5]] }).id })
  const [round, other] = [add(), add()]
  const shots = addDemoPhotos(records, round, photoStages.shooting, 5)
  for (const key of [round, other]) addDemoPhotos(records, key, photoStages.beginner, 3)
  const clerkId = (name: string) => records.collection('clerks').where({ name })[0]!.id
  const manager = records.collection('clerks').where({ storeId: 1 })[0]!.id
  const call = (name: string, body: object, by = manager) =>
    ask(by, `post /erpApi/sorvane/selectedFilm/${name}`, { ...round, ...body })
  return { records, round, other, shots, call, clerkId, copies: () => selectionOf(records, round).photos }
}

test('what is new comes in, and nothing deleted comes back; beginning with another source keeps the picks', async () => {
  const { records, round, call, copies } = shooting()
  await call('getSelectImgs', { status: 2, isAfresh: 1 })
  expect(copies()).toEqual([])
  await call('getSelectImgs', { status: 1, isAfresh: 0 })
  const [picked, deleted] = copies().map(({ id }) => id)
  await call('deleteImgByIds', { imgIds: [deleted] })
  expect(roundOf(records, round)).toMatchObject({ selectImgStatus: 1, stages: { select: { status: 0 } } })
  for (const _ of [1, 2]) await call('addProductImgs', { detailId: -2, imgIds: [picked] })
  expect(roundOf(records, round)!.stages.select.status).toBe(stageStates.running)

  addDemoPhotos(records, round, photoStages.beginner, 1)
  for (const status of [0, 1]) await call('getSelectImgs', { status, isAfresh: 1 })
  expect(copies().map(({ detailIds }) => detailIds)).toEqual([[-2], [], []])
  const { writes } = records
  await call('getSelectImgs', { status: 1, isAfresh: 1 })
  expect(records.writes).toBe(writes) // else its answer would be kept, and come again
  await call('getSelectImgs', { status: 0, isAfresh: 0 })
  expect(copies().map(({ detailIds }) => detailIds)).toEqual([[-2], [], [], [], [], []])
  await call('cancelProductImgs', { detailId: -2, imgIds: [picked] }) // to put it into another product, say
  await call('getSelectImgs', { status: 0, isAfresh: 1 })
  expect(copies()).toHaveLength(6)
})

test('a pick is refused as a whole for what is not of this selection, and to who may not select', async () => {
  const { records, round, other, shots, call, clerkId, copies } = shooting()
  const own = addCopies(records, round, photoStages.beginner).photos[0]!.id
  const foreign = addCopies(records, other, photoStages.beginner).photos[0]!.id
  const foreignProduct = records.collection('orderProducts').where(other)[0]!.id
  const answers = [
    await call('addProductImgs', { detailId: -1, imgIds: [own, foreign] }),
    await call('addProductImgs', { detailId: -1, imgIds: [own, shots[0]!.id] }),
    await call('addProductImgs', { detailId: foreignProduct, imgIds: [own] }),
    await call('addProductImgs', { detailId: -1, imgIds: [own] }, clerkId('韩墨白')),
  ]
  expect(answers.map(({ code }) => code === 1)).toEqual([false, false, false, false])
  expect(copies().flatMap(({ detailIds }) => detailIds)).toEqual([])
  expect((await call('addProductImgs', { detailId: -1, imgIds: [own] })).code).toBe(1)
})
