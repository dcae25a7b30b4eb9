import { expect, test } from 'vitest'
import { handOver } from '@/common/order-lists'
import { advanceTasks, demoRounds, mediaOf, orderRow, photoFigures } from '@test/imageServer'
import { choose, dialog, field, opens, press, pressInBox, rowOf, tick, toasts } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import RetouchingList from '../retouching/RetouchingList.vue'
import { importEntry } from '../stageLog'
import { syncToOwnStore } from './sync'
import { usePhotoExport } from './usePhotoExport'

const patiently = { timeout: 20_000 }
const aMinuteOn = () => Date.now() + 60_000

/** The first-retouch list with two rounds alone: one whose photos are in the cloud, and one whose aren't. */
async function openList() {
  const { records } = openStudio()
  const rounds = demoRounds(records)
  const [pushed, unpushed] = [rounds.incomplete, rounds.notPushed[1]!].map((round, place) => {
    const { customerId } = records.collection('orders').find(round.orderId)!
    return { ...round, name: records.collection('customers').patch(customerId, { name: `云端客${place}` })!.name }
  })
  handOver('云端客')
  return { ...(await openScreen(RetouchingList)), pushed: pushed!, unpushed: unpushed! }
}

test('a batch push takes only what is not in the cloud, and says so when it cannot start', async () => {
  const { records, sent, cutOff, pushed, unpushed } = await openList()
  await press('批量上传云端')
  expect(toasts()).toContain('请选择订单')
  cutOff('img/pushYun')
  await tick(pushed.name, unpushed.name)
  await press('批量上传云端')
  expect(document.body.textContent).toContain('已选2条，其中可上传云端1条')
  await pressInBox('确定')
  await expect.poll(toasts, patiently).toContain('上传失败')
  expect(sent('savePushYunRecords')).toEqual([{ orders: [{ orderId: unpushed.orderId, growNum: 1 }], status: 1 }])
  await expect.poll(() => rowOf(unpushed.name).textContent, patiently).toContain('等待上传')

  // the image server finds the record by itself
  advanceTasks(records, aMinuteOn() + 15_000)
  expect(photoFigures(records, unpushed, 1).unFinishCount).toBe(0)
})

test('photos that a colleague is pushing are not pushed again', async () => {
  const { records, unpushed } = await openList()
  const tasks = records.collection('uploadRecords')
  const { id: _id, ...task } = tasks.all()[0]!
  const { orderId, growNum } = unpushed
  const times = { startsAt: Date.now(), endsAt: aMinuteOn() }
  tasks.insert({ ...task, ...times, orderId, growNum, status: 1, type: 1, importStatus: 1, imgNum: 9, finishNum: 0 })

  await press('上传云端', rowOf(unpushed.name))
  const shown = await opens('上传中')
  expect(shown.querySelector('.el-button--primary')).toBeNull()
  shown.querySelector<HTMLElement>('.el-dialog__headerbtn')!.click()
  await expect.poll(() => rowOf(unpushed.name).textContent, patiently).toContain('上传中')
})

test('pushed photos are packed once, and the link appears while the dialog is open', async () => {
  const { sent, pushed } = await openList()
  await press('在线查看', rowOf(pushed.name))
  const shown = await opens('扫码')
  expect(shown.querySelector('img')!.src).toContain('myorderdetail')
  await expect.poll(() => field('下载链接').value, patiently).toMatch(/^http.*\.zip$/)
  expect(sent('img/pushYunZip')).toHaveLength(1)
})

test('the link comes whatever the image server says about packing', async () => {
  const { refuse, answer, pushed, sent } = await openList()
  refuse('img/pushYunZip', '正在打包')
  await press('在线查看', rowOf(pushed.name))
  await opens('扫码')
  await expect.poll(() => sent('img/pushYunZip').length, patiently).toBe(1)
  answer('checkDownloadZip', { code: 1, data: { result: 1, downloadUrl: 'http://studio/photos.zip' } })
  await expect.poll(() => field('下载链接').value, patiently).toBe('http://studio/photos.zip')
})

test('the clean-up passes over what is nowhere else, also what has come since the list was read', async () => {
  const { records, pushed, unpushed, sent, refuse } = await openList()
  const cleared = (round: typeof pushed) => mediaOf(records, round, 1).photos.some(({ isDel }) => isDel)
  await tick(pushed.name, unpushed.name)
  await press('批量清理')
  await opens('1条没有全部上传云端')

  // a colleague imports one more photo meanwhile
  const { id } = mediaOf(records, pushed, 1).photos[0]!
  records.collection('photos').patch(id, { inCloud: false })
  const mend = refuse('erpOrder/list', '服务维护中')
  await press('确定', dialog())
  expect([toasts().at(-1), sent('clearDiskImg')]).toEqual(['服务维护中', []])
  mend()
  await press('确定', dialog())
  expect([toasts().join(), sent('clearDiskImg')]).toEqual([expect.stringContaining('不能清理'), []])

  records.collection('photos').patch(id, { inCloud: true })
  await press('确定', dialog())
  expect([cleared(pushed), cleared(unpushed)]).toEqual([true, false])
})

test('photos are copied to another store once, and fetched from one', async () => {
  const { records, pushed } = await openList()
  for (const told of ['正在同步', '已在同步队列中']) {
    await press('同步照片/视频', rowOf(pushed.name))
    await opens('同步至')
    await choose('同步至', records.collection('stores').find(2)!.name)
    await press('确定', dialog())
    expect(toasts().join()).toContain(told)
  }
  const { elsewhere } = demoRounds(records)
  expect(await syncToOwnStore(elsewhere, 0)).toBe(true)
  advanceTasks(records, aMinuteOn())
  expect(photoFigures(records, pushed, 1, 2).notSyncImgNum).toBe(0)
  expect(await syncToOwnStore(elsewhere, 0)).toBe(false)
})

test('an export is announced and logged only when the server has taken it', async () => {
  const { state, records, sent } = await openState(usePhotoExport)
  const { elsewhere, withRawFiles } = demoRounds(records)
  const exportOf = (round: typeof elsewhere) =>
    state.exportPhotos({
      row: orderRow(records, round),
      stage: 0,
      photos: mediaOf(records, round, 0).photos.slice(0, 2),
    })
  expect(await exportOf(elsewhere)).toBeUndefined()
  expect([toasts().join(), sent('insertLog')]).toEqual([expect.stringContaining('请先同步'), []])

  const exporting = exportOf(withRawFiles)
  await expect.poll(() => document.body.textContent, patiently).toContain('图片文件正在导出')
  await pressInBox('取消')
  expect(await exporting).toBe('stayed')
  expect(sent('insertLog')).toMatchObject([{ actionId: 16, content: '导出原片', orderNum: withRawFiles.arrangeNum }])
  const packed = () => records.collection('exportPackages').all().at(-1)!
  expect(packed().zipName).toContain(withRawFiles.arrangeNum)
  await expect.poll(() => packed().fileSize, patiently).toBeGreaterThan(20_000)
})

test('only shots and first retouch name their kind in the log', () => {
  expect([importEntry(1, 12, '2').content, importEntry(3, 12, '2').content]).toEqual([
    '导入初修片-对比图12张',
    '导入精修片12张',
  ])
})
