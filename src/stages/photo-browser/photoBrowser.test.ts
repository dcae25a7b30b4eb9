import { expect, test } from 'vitest'
import { signedInUser, storedUser } from '@/common/session'
import { demoRounds, mediaOf, orderRow } from '@test/imageServer'
import { click, dialog, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import { stages, type Stage, type StageRow } from '../stages'
import PhotoBrowser from './PhotoBrowser.vue'

/** A shooting with two films and photos of the same ids, at the stage that is browsed. */
async function browse(stage: Stage, options?: StudioOptions, told?: Partial<StageRow>) {
  const { records } = openStudio(options)
  const round = demoRounds(records).withRawFiles
  const { photos, videos } = mediaOf(records, round, 0)
  for (const { id } of videos) records.collection('videos').patch(id, { status: stage.photoStage })
  for (const { id } of photos) records.collection('photos').patch(id, { status: stage.photoStage })
  const row = { ...(orderRow(records, round) as unknown as StageRow), ...told }
  const screen = await openScreen(PhotoBrowser, { props: { stage, row, can: () => true, onChanged: () => {} } })
  const look = () => records.collection('rounds').find(round.id)!.stages.lookDesigner.status
  return { ...screen, round, photos, videos, look }
}

const tiles = (more = '') => [...document.querySelectorAll(`.photo-tile${more}`)]
const marked = () => tiles('[aria-selected=true]').map((tile) => tiles().indexOf(tile))
async function clickTile(index: number, held: MouseEventInit = {}) {
  tiles()[index]!.dispatchEvent(new MouseEvent('click', { bubbles: true, ...held }))
  await settled()
}
async function removeMarked() {
  await press('删除')
  await press('确定', dialog())
}
async function pressKey(key: string) {
  dialog()!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  await settled()
}

test('clicks mark one, one more, or the range from the last click', async () => {
  await browse(stages.takePhotos)
  const clicks: [number, MouseEventInit, number[]][] = [
    [2, { shiftKey: true }, [0, 1, 2]],
    [5, { ctrlKey: true }, [0, 1, 2, 5]],
    [3, { shiftKey: true }, [3, 4, 5]],
    [4, { ctrlKey: true }, [3, 5]],
    [3, {}, [3]],
  ]
  for (const [index, held, expected] of clicks) {
    await clickTile(index, held)
    expect(marked()).toEqual(expected)
  }
})

test('a deletion sends each kind its own ids, and the stage by its code; a refusal keeps the marks', async () => {
  const { records, sent, refuse, round, photos, videos } = await browse(stages.retouching)
  await clickTile(2)
  const undo = refuse('picture/deleteImg', '不能删除')
  await pressKey('Delete')
  await press('确定', dialog())
  expect([toasts().at(-1), marked()]).toEqual(['不能删除', [2]])

  undo()
  await clickTile(1, { ctrlKey: true })
  await removeMarked()
  expect(sent('deleteImg').at(-1)).toMatchObject({ imgIds: [photos[0]!.id], status: 0, type: 1, isDeleteSelect: 0 })
  expect(sent('deleteVideos')).toMatchObject([{ ids: [videos[1]!.id], isDeleteSelect: 0 }])
  expect(mediaOf(records, round, 1).videos).toHaveLength(1)
  expect([tiles().length, marked()]).toEqual([photos.length, []])
})

test('a refused reload leaves the photos that are still there, and a stage without any is empty', async () => {
  const { refuse, photos, videos } = await browse(stages.retouching)
  refuse('getOrderImgs', '暂无数据')
  await clickTile(2)
  await removeMarked()
  expect(tiles()).toHaveLength(photos.length + videos.length - 1)
  await press('全选')
  await removeMarked()
  expect(tiles()).toEqual([])
  expect(document.querySelector('.photo-browser .el-empty')!.textContent).toBe('暂无照片')
})

/** By a colleague, after the list was loaded. */
function finishSelection({ records, round }: Pick<Awaited<ReturnType<typeof browse>>, 'records' | 'round'>) {
  const select = { ...round.stages.select, status: 1 }
  records.collection('rounds').patch(round.id, { stages: { ...round.stages, select } })
}
async function refuseAsManager() {
  await expect.poll(() => dialog()!.textContent).toContain('店长授权')
  await press('取消', dialog())
}

test('what is deleted of a finished selection needs a manager, whichever list shows it', async () => {
  const screen = await browse(stages.exquisiteRepair)
  finishSelection(screen)
  const imgs = [{ id: 7, imgName: 'IMG_7.jpg' }]
  screen.answer('getSelectImgs', { code: 1, data: { imgs, videos: [] } })
  await press('选片')
  await clickTile(0)
  await press('删除')
  await refuseAsManager()
  expect(screen.sent('deleteImg')).toEqual([])
})

test('so does a photo that goes with the customer’s pick of it, and none that leaves the picks alone', async () => {
  const screen = await browse(stages.retouching)
  finishSelection(screen)
  await clickTile(2)
  for (const ticks of [['同时从选片中删除', '顾客已选中的也一并删除'], ['同时从选片中删除']]) {
    await press('删除')
    for (const tick of ticks) await press(tick, dialog())
    await press('确定', dialog())
    if (ticks.length > 1) await refuseAsManager()
  }
  expect(screen.sent('deleteImg')).toHaveLength(1)
})

test('a mark holds for the photo that was seen, not for the correction in its place; the large view keeps its photo', async () => {
  const { records, round, photos } = await browse(stages.retouching, {
    beyond: ['photograph/getOrderImgs data(imgs(*))'],
  })
  await clickTile(2)
  records.collection('photos').patch(photos[0]!.id, { digest: 'of its correction' })
  await removeMarked()
  await expect.poll(marked).toEqual([])
  expect(toasts().at(-1)).toContain('已被同事更新')
  await press('删除')
  expect([toasts().at(-1), mediaOf(records, round, 1).photos.length]).toEqual(['请勾选需要删除的文件', photos.length])

  tiles()[4]!.firstElementChild!.dispatchEvent(new MouseEvent('dblclick'))
  await settled()
  const shown = () => document.querySelector('.large-view .el-dialog__title')!.textContent
  const name = shown()
  records.collection('photos').remove(photos[0]!.id)
  await click(dialog()!.querySelector('[aria-label=备注]'))
  await type('员工备注', '肤色偏黄')
  await press('确定', dialog())
  await expect.poll(() => document.querySelector('.large-view .place')?.textContent).toMatch(/^4\//)
  expect(shown()).toBe(name)
})

test('photos of one name show their folders, and a deletion names the products that hold them', async () => {
  const { records, round } = await browse(stages.takePhotos, { beyond: ['photograph/getOrderImgs data(imgs(*))'] })
  const photos = records.collection('photos')
  const [one, other] = mediaOf(records, round, 0).photos
  photos.patch(one!.id, { folder: '卡/甲' })
  photos.patch(other!.id, { folder: '卡/乙', imgName: one!.imgName })
  const album = records.collection('orderProducts').where({ orderId: round.orderId })[0]!
  const { id: sourceId, ...fields } = one!
  photos.insert({ ...fields, status: 2, sourceId, detailIds: [album.id, -2] })
  await press('RAW 格式')
  await press('普通格式')
  const folders = () => tiles().flatMap((tile) => tile.querySelectorAll('p')[1]?.textContent ?? [])
  await expect.poll(folders).toEqual(['甲', '乙'])
  await clickTile(2)
  await press('删除')
  expect(dialog()!.textContent).toContain(`其中1个已选入产品：${album.productName}、入册。`)
})

test('only who may import the photos shown is asked about those of equal names', async () => {
  const { records } = openStudio({ beyond: ['photograph/getOrderImgs data(imgs(*))'] })
  const round = demoRounds(records).withRawFiles
  records.collection('photos').patch(mediaOf(records, round, 0).photos[0]!.id, { isUnclear: true })
  const row = orderRow(records, round) as unknown as StageRow
  const texts = []
  for (const mayImport of [true, false]) {
    const can = (flag: string) => flag !== 'takePhotos_import' || mayImport
    const screen = await openScreen(PhotoBrowser, {
      props: { stage: stages.takePhotos, row, can, onChanged: () => {} },
    })
    texts.push(dialog()!.textContent)
    screen.close()
  }
  expect(texts).toEqual([expect.stringContaining('同名照片 1'), expect.not.stringContaining('同名照片')])
})

test('in the large view actions take the photo shown, and a remark moves a review on', async () => {
  const { records, sent, photos } = await browse(stages.design)
  await clickTile(5)
  tiles()[2]!.firstElementChild!.dispatchEvent(new MouseEvent('dblclick'))
  await settled()
  await click(dialog()!.querySelector('[aria-label=备注]'))
  await type('员工备注', '肤色偏黄')
  await press('确定', dialog())
  expect(records.collection('photos').find(photos[0]!.id)!.remark).toBe('肤色偏黄')
  await expect.poll(() => document.querySelector('.large-view .place')?.textContent).toMatch(/^4\//)

  await click(document.querySelector('.large-view [aria-label=删除]'))
  await pressInBox('确定')
  expect(sent('deleteImg')).toMatchObject([{ imgIds: [photos[1]!.id], status: 4 }])
  expect(sent('deleteVideos')).toEqual([])
})

test('the remark of a photo isn’t written over one of a colleague or the customer unasked', async () => {
  const { records, photos } = await browse(stages.design)
  const remark = () => records.collection('photos').find(photos[0]!.id)!.remark
  tiles()[2]!.firstElementChild!.dispatchEvent(new MouseEvent('dblclick'))
  await settled()
  await click(dialog()!.querySelector('[aria-label=备注]'))
  await type('员工备注', '肤色偏黄')
  records.collection('photos').patch(photos[0]!.id, { remark: '去掉背景的人' })
  await press('确定', dialog())
  await pressInBox('保留同事的')
  expect(remark()).toBe('去掉背景的人')
})

test('repairs take no films, and the look waits for the customer after the last of them', async () => {
  const { sent, photos, look } = await browse(stages.design)
  await press('补修完成')
  expect(sent('updateLookRepaireStatus')).toEqual([])
  await clickTile(3, { shiftKey: true })
  await press('提交补修')
  await pressInBox('确定')
  expect(sent('saveLookRepaire')).toMatchObject([{ imgIdList: [photos[0]!.id, photos[1]!.id], type: 2 }])
  for (const [index, status] of [
    [2, 2],
    [3, 3],
  ]) {
    await clickTile(index!)
    await press('补修完成')
    expect(look()).toBe(status)
  }
})

test('a look that the customer has accepted is opened again only when that is meant', async () => {
  const { sent } = await browse(stages.design, undefined, { lookDesignerStatus: '1' })
  await clickTile(2)
  for (const button of ['提交补修', '补修完成']) {
    await press(button)
    expect(document.querySelector('.el-message-box')!.textContent).toContain('看版已完成')
    await pressInBox('取消')
  }
  expect([...sent('saveLookRepaire'), ...sent('updateLookRepaireStatus')]).toEqual([])

  await press('提交补修')
  await pressInBox('确定')
  await clickTile(2)
  await press('补修完成') // it waits for the customer already
  expect(sent('updateLookRepaireStatus')).toHaveLength(1)
})

test('a store without an image server exports from the cloud, and neither packs nor syncs', async () => {
  const { records, sent } = openStudio()
  storedUser.set({ ...signedInUser(), imgServer: '' })
  const { orderId } = records.collection('photos').where({ status: 4, inCloud: true })[0]!
  const row = orderRow(records, records.collection('rounds').where({ orderId })[0]!) as unknown as StageRow
  await openScreen(PhotoBrowser, { props: { stage: stages.design, row, can: () => true, onChanged: () => {} } })
  expect(dialog()!.textContent).not.toContain('同步照片/视频')

  await clickTile(0)
  await press('导出照片/视频')
  await pressInBox('确定')
  expect([sent('picture/export').length, sent('checkDownloadZip').length, sent('pushYunZip')]).toEqual([1, 1, []])
})
