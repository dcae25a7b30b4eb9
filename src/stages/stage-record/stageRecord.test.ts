import { expect, test, vi } from 'vitest'
import { leftOrder } from '@/common/order-lists/handedOrder'
import { signedInUser } from '@/common/session'
import { today } from '@/core/helpers/dates'
import { storedRights } from '@/core/session'
import { orderRowsOf } from '@test/orders'
import { choose, click, dialog, field, formErrors, press, settled, type } from '@test/page'
import { freeDay, shootElsewhere, unbookedOrder } from '@test/schedule'
import { openState, openStudio } from '@test/screen'
import { stages, type ImportingStage } from '../stages'
import { sparingNewer } from './newerStaff'
import { decidingOf, recordDefinitions, sharesAutomatically, videoRefusal, type SpotArrangement } from './recordRules'
import type { StageRecord, StageResult } from './stageRecord'
import { useShootingRecord } from './useShootingRecord'
import { useStageRecord } from './useStageRecord'

async function openRecord(stage: ImportingStage) {
  const studio = openStudio()
  const row = orderRowsOf(studio).find((one) => one.storeId === 1 && one.photographer && one.dresser && !one.beginner)!
  const { state: askForRecord } = await openState(() => useStageRecord(stage))
  async function open(earlier?: StageRecord) {
    const answer = askForRecord(row, earlier && [earlier])
    await vi.waitFor(() => expect(dialog()).toBeDefined(), 20_000)
    await settled()
    return async () => {
      await press('确定', dialog())
      const records = await answer
      await vi.waitFor(() => expect(document.querySelector('.el-dialog')).toBeNull(), 5000)
      expect(records).toHaveLength(1)
      return records![0]
    }
  }
  return { ...studio, row, open }
}

test('a shooting is recorded for a spot with its own staff; another spot keeps none of them', async () => {
  const { row, open, records } = await openRecord(stages.takePhotos)
  const spots = records.collection('arrangements')
  const { id: _id, ...first } = spots.find(row.photoId)!
  const other = spots.insert({ ...first, scenicName: '湖心亭', photographerClerks: [], dresserClerks: [], remark: '' })
  spots.patch(Number(row.photoId), { remark: '自带礼服' })

  const confirm = await open()
  expect([field('摄影师').value, field('化妆师').value, field('备注').value]).toEqual([
    row.photographer,
    row.dresser,
    '自带礼服',
  ])
  await choose('拍摄景点', `湖心亭 ${other.photographerStartDate.slice(0, 16)}`)
  const { clerkId } = signedInUser()
  expect(await confirm()).toMatchObject({
    importsNow: true,
    result: {
      photoId: other.id,
      photographerStatus: '1',
      photographerClerks: [{ clerkId, isMaster: 1 }],
      dresserClerks: [],
      dresserId: '',
      remark: '',
    },
  })
})

test('a shooting that gets another spot meanwhile keeps its staff there, whoever else shoots at it', async () => {
  const { row, open, records } = await openRecord(stages.takePhotos)
  const typed = (await (await open())()) as StageRecord & { media: 'photos' }
  const spots = records.collection('arrangements')
  const { id, ...first } = spots.find(row.photoId)!
  spots.patch(id, { scenicName: '湖心亭' })
  spots.insert({
    ...first,
    scenicName: '湖心亭',
    photographerStatus: 0,
    photographerClerks: [{ clerkId: 6, clerkName: '何嘉树', storeId: 1 }],
  })

  const save = async (record: typeof typed) => (await sparingNewer({ ...record, stage: 'takePhotos', row })).result
  const shownAgain = (await (await open(typed))()) as typeof typed
  for (const result of [await save(typed), shownAgain.result, await save(shownAgain)])
    expect(result).toMatchObject({
      scenicName: '湖心亭',
      photographerClerks: [{ clerkName: row.photographer }],
      dresserClerks: [{ clerkName: row.dresser }],
    })
})

test('without its spots a shooting is not recorded, nothing stays busy, and they can be loaded again', async () => {
  const { open, answer, row } = await openRecord(stages.takePhotos)
  const undo = [answer('getNewImportScenic', { code: 1, data: null }), answer('getOrderArrangeByOrderId', { code: 1 })]
  const confirm = await open()
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(['请选择拍摄景点'])
  undo.forEach((mend) => mend())
  await press('重新加载')
  expect(await confirm()).toMatchObject({ result: { photoId: row.photoId } })
})

test('the user stands in for a retoucher; the next step is kept for order and stage, and a failed record comes back', async () => {
  const { open } = await openRecord(stages.retouching)
  let confirm = await open()
  await choose('初修状态', '初修进行中')
  await type('备注', '还差外景')
  await press('仅保存记录')
  const typed = await confirm()
  expect(typed).toMatchObject({
    importsNow: false,
    result: { beginnerStatus: '2', remark: '还差外景', beginnerClerks: [{ clerkId: signedInUser().clerkId }] },
  })

  confirm = await open()
  expect(await confirm()).toMatchObject({ importsNow: false, result: { beginnerStatus: '1', remark: '' } })
  leftOrder.stage.set(stages.takePhotos.key)
  confirm = await open()
  expect(await confirm()).toMatchObject({ importsNow: true })
  confirm = await open(typed)
  expect(await confirm()).toEqual(typed)
})

test('a finished MV keeps its status', async () => {
  const { row, open, records } = await openRecord(stages.retouching)
  records.collection('rounds').patch(row.arrangeId, { mvStatus: 1 })
  const confirm = await open()
  await press('MV', dialog())
  expect(field('MV状态').disabled).toBe(true)
  expect(await confirm()).toMatchObject({ media: 'videos', videos: [], result: { mvStatus: '1', status: '1' } })
})

const arranged = (isStaffed: boolean, end: string, operatorTime = '2') =>
  ({
    photoArrange: { photographerEndDate: end, operatorTime },
    photographerClerks: isStaffed ? [{ clerkId: 1 }] : [],
  }) as SpotArrangement

test.each([
  ['one without photographers gives way', [arranged(true, 'x'), arranged(false, 'x')], [0, 0]],
  ['one without a time gives way', [arranged(true, 'x'), arranged(true, '')], [0, 0]],
  ['the later one decides', [arranged(true, 'x'), arranged(true, 'x')], [1, 1]],
  ['one that was changed earlier gives no photographers', [arranged(true, 'x'), arranged(true, 'x', '1')], [0, 1]],
])('of the arrangements of a spot, %s', (_, all, places) => {
  const { lead, latest } = decidingOf(all)
  expect([all.indexOf(lead!), all.indexOf(latest!)]).toEqual(places)
})

test('the setting of add-on sales counts only for the late stages, and only after the early one', () => {
  const off = { type: 1, status: 0, settingItems: [] }
  const late = { type: 2, status: 1, settingItems: [{ clerkType: 9 }, { clerkType: 11 }] }
  expect(sharesAutomatically([off, late], recordDefinitions.exquisiteRepair)).toBe(true)
  expect(sharesAutomatically([late, off], recordDefinitions.exquisiteRepair)).toBe(false)
  expect(sharesAutomatically([off, late], recordDefinitions.retouching)).toBe(false)
})

test.each([
  ['a.MOV', 838_860_800, undefined],
  ['a.mp4', 838_860_801, '上传视频大小不能超过 800MB!'],
  ['a.mp4.mkv', 1, '上传视频只能是 mp4、avi、mov格式!'],
])('the video %s of %i bytes', (name, size, refusal) => expect(videoRefusal({ name, size })).toBe(refusal))

test('on the schedule a record is saved for its spot alone, stays at a refusal, and leaves whom a colleague has arranged', async () => {
  const studio = openStudio()
  const row = orderRowsOf(studio).find(
    (one) => one.storeId === 1 && one.photographer && one.photographerStatus === '0',
  )!
  const spots = studio.records.collection('arrangements')
  const { id: _id, ...first } = spots.find(row.photoId)!
  const own = spots.insert({ ...first, scenicName: '湖心亭' })
  const { state: record } = await openState(useShootingRecord)
  const answer = record({ ...row, photoId: own.id, scenicName: own.scenicName })
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 20_000)
  await settled()

  const allow = studio.refuse('updateOrderArrange', '服务维护中')
  await press('确定', dialog())
  allow()
  const guidanceClerks = [{ clerkId: 9, clerkName: '叶清欢', storeId: 1 }]
  spots.patch(own.id, { guidanceClerks })
  await press('确定', dialog())
  expect(await answer).toBe(true)
  expect([own.id, row.photoId].map((id) => spots.find(id)!.photographerStatus)).toEqual([1, 0])
  expect(spots.find(own.id)).toMatchObject({ guidanceClerks })
  expect(studio.sent('updateOrderArrange').at(-1)).toMatchObject({
    orderNum: row.arrangeNum,
    customerId: row.customerId,
    clerkId: signedInUser().clerkId,
    status: '0',
  })
})

test('the record of one day leaves the next day at the same spot to come, with its own photographer', async () => {
  const studio = openStudio()
  const { row, spots } = unbookedOrder(studio.records)
  const days = [
    { day: today(), clerkId: 6, clerkName: '何嘉树' },
    { day: freeDay, clerkId: 7, clerkName: '唐一鸣' },
  ]
  for (const [place, { day, ...photographer }] of days.entries())
    studio.records.collection('arrangements').patch(spots()[place]!.id, {
      scenicName: '湖心亭',
      photographerStartDate: `${day} 09:00:00`,
      photographerClerks: [{ ...photographer, storeId: 1 }],
    })
  const { state: record } = await openState(useShootingRecord)
  const answer = record(orderRowsOf(studio).find(({ orderNum }) => orderNum === row.orderNum)!)
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 20_000)
  await settled()
  await press('确定', dialog())
  expect(await answer).toBe(true)
  expect(spots()).toMatchObject([
    { photographerStatus: 1, photographerClerks: [{ clerkId: 6 }] },
    { photographerStatus: 0, photographerClerks: [{ clerkId: 7 }] },
  ])
})

test.each([
  ['who was taken out of the record is off the shooting', false],
  ['staff stay on the shooting when they could not be loaded', true],
])('%s', async (_, isUnknown) => {
  const studio = openStudio()
  const row = orderRowsOf(studio).find((one) => one.storeId === 1 && one.photographer && one.dresser && !one.beginner)!
  if (isUnknown) studio.refuse('getOrderArrangeByOrderId', '服务维护中')
  const { state: record } = await openState(useShootingRecord)
  const answer = record(row)
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 20_000)
  await settled()
  if (!isUnknown) await press('清空人员', field('化妆师').closest('.el-form-item')!)
  await press('确定', dialog())
  expect(await answer).toBe(true)
  const spot = studio.records.collection('arrangements').find(row.photoId)!
  const names = [spot.photographerClerks, spot.dresserClerks].map((staff) => staff[0]?.clerkName)
  expect(names).toEqual([row.photographer, isUnknown ? row.dresser : undefined])
})

test('a record is not saved while its picture has failed, and is once that is taken away', async () => {
  const { open, cutOff } = await openRecord(stages.retouching)
  cutOff('cloudStorage')
  const confirm = await open()
  const chooser = dialog()!.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(chooser, 'files', { value: [new File(['x'], '肤色.jpg', { type: 'image/jpeg' })] })
  Object.defineProperty(chooser, 'value', { value: '', writable: true })
  chooser.dispatchEvent(new Event('change'))
  await expect.poll(() => dialog()!.textContent).toContain('有备注图片上传失败，请重试或删除后再保存')
  await press('确定', dialog())
  await click(dialog()!.querySelector('[title=取消上传]'))
  expect(await confirm()).toMatchObject({ result: { imgUrl: '' } })
})

test('whoever brings a further part of a stage is told that a colleague stands for it, and joins them', async () => {
  const { row, open, records } = await openRecord(stages.retouching)
  const colleague = records.collection('clerks').where({ storeId: 1 })[3]!
  const round = records.collection('rounds').find(row.arrangeId)!
  const clerks = [{ clerkId: colleague.id, clerkName: colleague.name, storeId: 1 }]
  const beginner = { ...round.stages.beginner, status: 2, clerks }
  records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })
  row.beginnerStatus = '2'
  const confirm = await open()
  await press('加上我', dialog())
  expect(dialog()!.textContent).not.toContain('加上我')
  const { clerkId } = signedInUser()
  expect(await confirm()).toMatchObject({ result: { beginnerClerks: [{ clerkId: colleague.id }, { clerkId }] } })
})

test('who has finished a stage stays recorded, and whoever takes them out is told so', async () => {
  const { row, open, records } = await openRecord(stages.retouching)
  const { id: clerkId, name: clerkName } = records.collection('clerks').where({ storeId: 1 })[3]!
  const round = records.collection('rounds').find(row.arrangeId)!
  const beginner = { ...round.stages.beginner, status: 1, clerks: [{ clerkId, clerkName, storeId: 1 }] }
  records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })
  row.beginnerStatus = '1'
  for (const mayReset of [1, 0]) {
    storedRights.set({ retouching_resetStatus: mayReset })
    const confirm = await open()
    await press('清空人员', field('初修师').closest('.el-form-item')!)
    const isTold = dialog()!.textContent.includes(`${clerkName}已完成这项工作，记录会保留`)
    expect([isTold, field('初修状态').disabled]).toEqual([!mayReset, !mayReset])
    await confirm()
  }
})

test.each([
  ['beginnerStatus', '1', [1], 2, [1, 2]],
  ['beginnerStatus', '1', [2, 1], 2, [2, 1]],
  ['beginnerStatus', '0', [1], 2, [2]],
] as const)(
  'where %s is %s and %j stand, whoever names %i alone sends %j',
  async (status, state, before, typed, saved) => {
    const { records } = openStudio()
    storedRights.set({ retouching_resetStatus: 0 })
    const row = orderRowsOf({ records }).find(({ storeId }) => storeId === 1)!
    const others = records.collection('clerks').where({ storeId: 1 })
    const entry = (place: number) => ({ clerkId: others[place]!.id, clerkName: '', storeId: 1 })
    const round = records.collection('rounds').find(row.arrangeId)!
    const beginner = { ...round.stages.beginner, status: Number(state), clerks: before.map(entry) }
    records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })
    const { result } = await sparingNewer({
      media: 'photos',
      stage: 'retouching',
      row: { ...row, [status]: state },
      result: { beginnerClerks: [entry(typed)] } as StageResult,
      arranged: { beginnerClerks: before.map(entry) },
    })
    expect((result as StageResult).beginnerClerks).toMatchObject(
      saved.map((place) => ({ clerkId: entry(place).clerkId })),
    )
  },
)

test.each([
  ['both who have each done a half are recorded', [], [1], [2], [2, 1]],
  ['whom a colleague has arranged in place of another stays', [1], [1], [2], [2]],
  ['who was taken out stays out, and whom a colleague has added stays', [1, 3], [3], [1, 3, 2], [3, 2]],
])('staff that were changed meanwhile: %s', async (_, arranged, typed, now, saved) => {
  const { records } = openStudio()
  const row = orderRowsOf({ records }).find(({ storeId }) => storeId === 1)
  const staff = (ids: number[]) => ids.map((place) => records.collection('clerks').where({ storeId: 1 })[place]!.id)
  const entries = (ids: number[]) => staff(ids).map((clerkId) => ({ clerkId, clerkName: '', storeId: 1 }))
  const round = records.collection('rounds').find(row!.arrangeId)!
  const beginner = { ...round.stages.beginner, clerks: entries(now) }
  records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })
  const { result } = await sparingNewer({
    media: 'photos',
    stage: 'retouching',
    row: row!,
    result: { beginnerClerks: entries(typed) } as StageResult,
    arranged: { beginnerClerks: entries(arranged) },
  })
  expect((result as StageResult).beginnerClerks?.map(({ clerkId }) => clerkId)).toEqual(staff(saved))
})

test.each([
  [0, '1', '1'],
  [1, '1', '0'],
  [0, '2', '0'],
])(
  'with the right to reset (%i) or without, a stage at %s that is recorded as open is saved as %s',
  async (right, state, saved) => {
    const { records } = openStudio()
    storedRights.set({ retouching_resetStatus: right })
    const row = { ...orderRowsOf({ records }).find(({ storeId }) => storeId === 1)!, beginnerStatus: state }
    const round = records.collection('rounds').find(row.arrangeId)!
    const beginner = { ...round.stages.beginner, status: Number(state) }
    records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })
    const { result } = await sparingNewer({
      media: 'photos',
      stage: 'retouching',
      row,
      result: { beginnerStatus: '0' } as StageResult,
      arranged: {},
    })
    expect(result).toMatchObject({ beginnerStatus: saved })
  },
)

test('nobody takes back what a colleague has finished meanwhile, also of an order of another store', async () => {
  const { records } = openStudio({ as: '前台' })
  const row = orderRowsOf({ records }).find(({ storeId, photographer }) => storeId === 2 && photographer)!
  shootElsewhere(records, row.orderId, 1)
  for (const { id } of records.collection('arrangements').where({ orderId: row.orderId }))
    records.collection('arrangements').patch(id, { photographerStatus: 1 })
  const { result } = await sparingNewer({
    media: 'photos',
    stage: 'takePhotos',
    row: { ...row, photographerStatus: '0' },
    result: { photographerStatus: '2', remark: '明天补拍' } as StageResult,
    arranged: {},
  })
  expect(result).toEqual({ photographerStatus: '1', remark: '明天补拍' })
})
