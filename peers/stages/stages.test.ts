import { expect, test } from 'vitest'
import { splitTypes } from '../../facts/codes'
import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { askStudio } from '../../test/askStudio'
import { keyOf } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { mediaOf } from '../common/stages/photoFigures'
import { colleague } from '../customers/demoPeople'
import { today } from '../kernel/days'
import { versionOf } from './mediaRows'

/** A paid round of the first store whose photos are picked, in the hands of the store's head. */
function openSelected() {
  const { records, ask } = askStudio()
  const { collection } = records
  const round = collection('rounds')
    .where({ delType: 0 })
    .find(
      ({ stages, ...key }) =>
        stages.select.status === stageStates.done &&
        !stages.refiner.status &&
        collection('flows').where(keyOf(key)).length,
    )!
  const head = colleague(records, 1, '店长', 0).clerkId
  const sendAs = (clerkId: number, path: string, body: object) =>
    ask(clerkId, `post /erpApi/${path}`, { ...keyOf(round), ...body })
  return { records, round, send: sendAs.bind(undefined, head), sendAs }
}

test.each([
  { work: 'refiner', look: 'Refiner', stage: 3, lookReset: 5, post: 11 },
  { work: 'designer', look: 'Designer', stage: 4, lookReset: 6, post: 13 },
] as const)(
  'the $work and its look earn dated shares when done, and a reset takes them back',
  async ({ work, look, stage, lookReset, post }) => {
    const { records, round, send } = openSelected()
    const { collection } = records
    const setting = collection('splitSettings').where({ storeId: 1, type: splitTypes.early })[0]!
    collection('splitSettings').patch(setting.id, {
      settingItems: [post, post + 1].map((clerkType) => ({ clerkType, rate: 5 })),
    })
    const [worker, host] = [colleague(records, 1, '精修师', 0), colleague(records, 1, '选片师', 0)]
    const flow = collection('flows').where(keyOf(round))[0]!
    const earned = () => collection('flows').find(flow.id)!.achievements.slice(flow.achievements.length)
    async function finishBoth() {
      await send('imgServer/updateOrderArrange', { status: stage, [`${work}Status`]: '1', [`${work}Clerks`]: [worker] })
      await send(`sorvane/photoControl/updateLook${look}Status`, {})
    }
    await send('arrange/updateOrderArrangeControl', {
      orderArrangeControl: keyOf(round),
      [`look${look}Clerks`]: [host],
    })

    await finishBoth()
    const share = { achievementAmount: flow.received * 0.05, allocatedAt: expect.stringContaining(today()) }
    const both = [
      { ...share, clerkId: worker.clerkId, clerkType: post },
      { ...share, clerkId: host.clerkId, clerkType: post + 1 },
    ]
    expect(earned()).toMatchObject(both)

    await send('arrange/update/upload/status', { status: lookReset, isClearKpi: 0 })
    await finishBoth()
    expect(earned()).toMatchObject(both)

    await send('arrange/update/upload/status', { status: stage, isClearKpi: 1 })
    expect(collection('flows').find(flow.id)!.achievements).toEqual(flow.achievements)
  },
)

test('nobody joins work that the customer has accepted and takes a part of its pay', async () => {
  const { records, round, send, sendAs } = openSelected()
  const [worker, late] = [colleague(records, 1, '选片师', 0), colleague(records, 1, '精修师', 0)]
  const result = { status: 3, refinerStatus: '1' }
  await send('imgServer/updateOrderArrange', { ...result, refinerClerks: [worker] })
  await send('sorvane/photoControl/updateLookRefinerStatus', {})
  const joined = { ...result, refinerClerks: [worker, late] }
  expect(await sendAs(late.clerkId, 'imgServer/updateOrderArrange', joined)).toMatchObject({ code: 0 })
  const { clerks } = records.collection('rounds').find(round.id)!.stages.refiner
  expect(clerks.map(({ clerkId }) => clerkId)).toEqual([worker.clerkId])
})

test('a store may keep photos until the work that it names is done', async () => {
  const { records, round, send } = openSelected()
  const [photo] = mediaOf(records, round, photoStages.shooting).photos
  const { id } = photo!
  const versions = { [`img-${id}`]: versionOf(photo!) }
  const remove = (deleteImgLimits: string[]) => {
    records.collection('storeSettings').patch(settingsOf(records, 1).id, { deleteImgLimits })
    return send('sorvane/picture/deleteImg', { imgIds: [id], versions })
  }
  expect((await remove(['0', '3'])).msg).toContain('精修未完成')
  expect(records.collection('photos').find(id)).toBeDefined()
  await remove(['0', '1', '2'])
  expect(records.collection('photos').find(id)).toBeUndefined()
})

test('whoever deletes a photo means the one that they have seen; a repair that is deleted is no longer waited for', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const round = collection('rounds')
    .where({ delType: 0 })
    .find((one) => !one.stages.lookRefiner.status && mediaOf(records, one, photoStages.refiner).photos.length > 1)!
  const head = colleague(records, collection('orders').find(round.orderId)!.storeId, '店长', 0).clerkId
  const send = (path: string, body: object) => ask(head, `post /erpApi/${path}`, { ...keyOf(round), ...body })
  const [photo] = mediaOf(records, round, photoStages.refiner).photos
  const versions = { [`img-${photo!.id}`]: versionOf(photo!) }
  await send('erp/look/saveLookRepaire', { type: 1, imgIdList: [photo!.id], versions })
  const look = () => collection('rounds').find(round.id)!.stages.lookRefiner.status
  expect(look()).toBe(2)

  collection('photos').patch(photo!.id, { digest: 'its correction' })
  expect(await send('sorvane/picture/deleteImg', { imgIds: [photo!.id], versions })).toMatchObject({ code: 0 })
  const seen = { [`img-${photo!.id}`]: versionOf(collection('photos').find(photo!.id)!) }
  expect(await send('sorvane/picture/deleteImg', { imgIds: [photo!.id], versions: seen })).toMatchObject({ code: 1 })
  expect([look(), collection('photos').find(photo!.id)]).toEqual([3, undefined])
})
