import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { uploadProgress } from '@/common/imports/imports'
import { notices, openImportStudio, patiently, photo } from '@test/importing'
import { click } from '@test/page'
import type { StudioOptions } from '@test/studio'
import type { StageResult } from '../stage-record/stageRecord'
import { logImport } from '../stageLog'
import { planImport, registerBatch } from './batch/importBatch'
import { unfinishedImports } from './batch/unfinishedImports'
import { named, type ImportWay } from './choice/fileRules'
import { takeUpWhenBegun } from './ending/failedImports'
import { recoverImports } from './ending/ownImports'
import { failed, patience, type Step } from './ending/steps'
import { sendDirectly } from './sending/sendDirectly'

const usualPatience = { ...patience }
beforeEach(() => void (patience.left = 0))
afterEach(() => void Object.assign(patience, usualPatience))

// A notice says that it is closed through its transition, which whatever was mounted last has left stubbed.
beforeEach(() => mount({ render: () => null }, { global: { stubs: { transition: false } } }).unmount())

const sending = { step: 'sending', hasArchive: false } as const

/** What a page leaves that died at this step of an import of three photos, when so many of them had arrived. */
async function leftBehind(
  state: Step,
  arrived: number,
  way: ImportWay = 'direct',
  typed: Partial<StageResult> = {},
  options: StudioOptions = {},
) {
  const studio = openImportStudio(options)
  const { scenicName } = studio.records.collection('arrangements').find(studio.row().photoId)!
  const result = { photographerStatus: '1', photoId: '', scenicName, remark: '', ...typed } as StageResult
  const arranged = { photographerClerks: result.photographerClerks }
  const plan = planImport('takePhotos', way, studio.row(), { media: 'photos', result, arranged })
  const registered = await registerBatch(plan, 3)
  if (!registered.ok) throw new Error(registered.msg)
  const batch = registered.data
  const store = unfinishedImports<Step>(studio.user)
  const files = named(
    ['1.jpg', '2.jpg', '3.jpg'].slice(0, arrived).map((name) => ({ file: photo(name), relativePath: '' })),
  )
  const time = batch.startedAt
  await store.add(
    batch,
    files.map(({ name, file: { size } }) => ({ path: '', type: 'image/jpeg', name, size, time })),
    state,
  )
  if (arrived) await sendDirectly(batch, files, { signal: new AbortController().signal, onSent() {}, onCounted() {} })
  return { ...studio, batch, store, isDone: () => studio.row().photographerStatus === '1' }
}

test.each([sending, { step: 'proven', arrived: 3, missing: 0 } as const])(
  'all had arrived at $step: result and log follow once, whoever else recovers',
  async (state) => {
    const { isDone, logged, store } = await leftBehind(state, 3)
    await Promise.all([recoverImports(), recoverImports()])
    await expect.poll(store.all, patiently).toEqual([])
    expect([isDone(), logged(), notices()]).toEqual([true, ['导入原片3张'], ''])
  },
)

test('what is recovered late takes neither the photographer nor the end of the shooting from a colleague', async () => {
  const { records, row, isDone, store } = await leftBehind({ step: 'proven', arrived: 3, missing: 0 }, 3, 'direct', {
    photographerStatus: '2',
    photographerClerks: [{ clerkId: 6, clerkName: '何嘉树' }],
  })
  const colleague = { clerkId: 7, clerkName: '唐一鸣', storeId: 1 }
  const spots = records.collection('arrangements')
  spots.patch(row().photoId, { photographerClerks: [colleague], photographerStatus: 1 })
  await recoverImports()
  await expect.poll(store.all, patiently).toEqual([])
  expect([isDone(), spots.find(row().photoId)!.photographerClerks]).toEqual([true, [colleague]])
})

test('a failure is told no more once a colleague has brought the photos and finished the shooting', async () => {
  const { records, row, store } = await leftBehind(
    failed('网络中断'),
    3,
    'direct',
    {},
    {
      beyond: ['erpOrder/saveUploadRecord data(*)', 'photograph/getOrderImgs data(imgs(*))'],
    },
  )
  records.collection('arrangements').patch(row().photoId, { photographerStatus: 1 })
  await recoverImports()
  expect([notices(), await store.all()]).toEqual(['', []])
})

test.each([true, false])(
  'the log stands once, whether or not it was written before the death: %s',
  async (wasWritten) => {
    const { batch, logged } = await leftBehind({ step: 'recorded', arrived: 3 }, 3, 'direct', {}, { keepsKeys: true })
    if (wasWritten) await logImport(batch.row, [0, 3])
    await recoverImports()
    expect(logged()).toEqual(['导入原片3张'])
  },
)

test.each([
  ['direct', 2],
  ['cloud', 0],
] as const)('a %s import that broke off is failed, and told until somebody has read it', async (way, arrived) => {
  const { isDone, logged, tasks, batch, store } = await leftBehind(sending, arrived, way)
  await recoverImports()
  expect(notices()).toContain(`${batch.row.customerName} 的导入没有完成`)
  expect([isDone(), logged(), tasks()[0]!.importStatus]).toEqual([false, [], 4])

  uploadProgress('takePhotos').set([])
  await recoverImports()
  expect(uploadProgress('takePhotos').get(), 'a cleared panel stays so').toEqual([])

  await click(document.querySelector('.el-notification__closeBtn'))
  await expect.poll(async () => (await store.find(batch.id))!.state, patiently).toMatchObject({ isRead: true })
  await recoverImports()
  expect(notices()).toBe('')
  await takeUpWhenBegun(batch)
  expect(await store.all()).toEqual([])
})

test('while no server answers nothing is called failed or done; the import ends when one does', async () => {
  const { cutOff, isDone, store } = await leftBehind(sending, 3)
  const mend = cutOff()
  await recoverImports()
  expect([uploadProgress('takePhotos').get()![0]!.state, notices(), isDone()]).toEqual(['unknown', '', false])
  mend()
  await expect.poll(store.all, patiently).toEqual([])
  expect(isDone()).toBe(true)
})

test("the import window's batches are left to it", async () => {
  const { store, sent } = await leftBehind(sending, 0, 'window')
  await recoverImports()
  expect([(await store.all()).length, sent('getImportProcess')]).toEqual([1, []])
})
