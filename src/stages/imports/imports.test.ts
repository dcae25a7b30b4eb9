import { readFileSync } from 'node:fs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { runningUploads, uploadProgress } from '@/common/imports/imports'
import { storedUser } from '@/common/session'
import { sessionStamp, storedRights } from '@/core/session'
import { advanceTasks } from '@test/imageServer'
import { archive, inFolder, notices, openImportStudio, patiently, photo, pick } from '@test/importing'
import { choose, click, dialog, field, opens, press, pressInBox, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { stageScreens } from '../routes'
import { stages } from '../stages'
import { designStamp } from './batch/importBatch'
import { patience } from './ending/steps'

const usualPatience = { ...patience }
beforeEach(() => void (patience.sending = 0))
afterEach(() => void Object.assign(patience, usualPatience))

async function openList(
  key: 'takePhotos' | 'retouching' | 'exquisiteRepair' | 'design',
  options?: Parameters<typeof openImportStudio>[0],
) {
  const studio = openImportStudio(options)
  const { at, go } = await openScreen(stageScreens, { route: stageScreens.find(({ name }) => name === key)!.path })
  return { ...studio, at, go, isDone: () => studio.row()[stages[key].status] === '1' }
}

async function openRecord() {
  await expect.poll(dialog, patiently).toBeUndefined()
  await press('导入')
  await opens('记录：')
}

async function openChooser(fill?: () => Promise<unknown>, title = '导入照片：') {
  await openRecord()
  await fill?.()
  await press('确定', dialog())
  await opens(title)
}

async function ended(key: Parameters<typeof uploadProgress>[0], ...states: string[]) {
  await expect
    .poll(
      () =>
        uploadProgress(key)
          .get()
          ?.map(({ state }) => state),
      patiently,
    )
    .toEqual(states)
  await expect.poll(() => runningUploads.size, patiently).toBe(0)
}

const three = () => ['1.jpg', '2.jpg', '3.jpg'].map((name) => photo(name))

test('the result goes ahead of the files, log and sync follow their proof; a second batch waits for the first', async () => {
  const { hold, sent, requests, names, media, logged, isDone, records } = await openList('retouching', { status: 4 })
  const release = hold('img/import')
  await openChooser(() => choose('同步到门店', records.collection('stores').find(2)!.name))
  await press('溶图')
  await pick([...three(), new File(['x'], '说明.txt')])
  await expect.poll(toasts, patiently).toContain('正在导入，您可以在右下角悬浮球查看进度')
  expect(notices()).toContain('上传图片只能是 JPEG或PNG 格式!未导入：说明.txt')

  await openChooser()
  await pick([photo('4.jpg')])
  await expect
    .poll(() =>
      uploadProgress('retouching')
        .get()!
        .map(({ state }) => state),
    )
    .toEqual(['waiting', 'running'])
  expect([isDone(), logged(), sent('img/import').length, sent('imgToOtherStore')]).toEqual([true, [], 1, []])
  const isOnWay = ({ path }: { path: string }) => /(updateOrderArrange|img\/import)$/.test(path)
  expect(requests.filter(isOnWay)[0]!.path).toContain('updateOrderArrange')

  await release()
  await ended('retouching', 'done', 'done')
  expect(names(1)).toEqual(['1.jpg', '2.jpg', '3.jpg', '4.jpg'])
  expect(media(1).photos.map((one) => one.type)).toEqual([1, 1, 1, 0])
  expect([isDone(), logged()]).toEqual([true, ['导入初修片-溶图3张', '导入初修片1张']])
  expect(sent('imgToOtherStore')).toHaveLength(1)
  await expect.poll(() => document.querySelector('.grid-row')!.textContent, patiently).toContain('已初修')
})

test('after a broken transfer the record is as it was typed, and only the same photos make up for it', async () => {
  const { cutOff, names, logged, isDone, tasks } = await openList('takePhotos')
  const mend = cutOff('img/import')
  await openChooser(() => type('备注', '宝宝中途睡着了'))
  await pick(three())
  await ended('takePhotos', 'failed')
  expect(notices()).toMatch(/的导入没有完成.*共3个文件/)
  expect([isDone(), logged(), tasks()[0]!.importStatus]).toEqual([true, [], 4])
  mend()

  await openChooser(async () => expect(field('备注').value).toBe('宝宝中途睡着了'))
  expect(dialog()!.textContent).toContain('上次导入（3个文件）没有完成')
  await pick(three().map(({ name }) => photo(name, 'of the second camera')))
  await ended('takePhotos', 'done', 'failed')
  expect(notices()).toMatch(/的导入没有完成.*共3个文件/)

  await openChooser()
  await pick(three())
  await ended('takePhotos', 'done', 'done', 'failed')
  expect(names(0)).toHaveLength(6)
  await expect.poll(notices, patiently).not.toContain('的导入没有完成')
})

test('the kept record of a broken import gives way to the colleague who has shot meanwhile, but for its remark', async () => {
  const { cutOff, row, records } = await openList('takePhotos')
  const spots = records.collection('arrangements')
  const spot = () => spots.find(row().photoId)!
  const mend = cutOff('img/import')
  await openChooser(() => type('备注', '要修背景'))
  await pick(three())
  await expect.poll(notices, patiently).toContain('拍摄记录已有，请重新导入')
  mend()
  const [planned] = spot().photographerClerks
  const photographers = spots.where({ photoStoreId: 1 }).flatMap(({ photographerClerks }) => photographerClerks)
  const colleague = photographers.find(({ clerkId }) => clerkId !== planned!.clerkId)!
  spots.patch(spot().id, { photographerClerks: [colleague], photographerStatus: 1 })
  await openRecord()
  expect([field('摄影师').value, field('备注').value]).toEqual([colleague.clerkName, '要修背景'])
})

test('of two queued batches the second fails by itself, and the stage keeps its result', async () => {
  const { hold, answer, row, logged } = await openList('takePhotos')
  const release = hold('img/import')
  for (const files of [three(), [photo('4.jpg')]]) {
    await openChooser()
    await pick(files)
  }
  await expect.poll(() => runningUploads.size, patiently).toBe(2)
  answer('img/import', { code: 0, msg: '磁盘已满' })
  await release()
  await ended('takePhotos', 'failed', 'done')
  expect([row().photographerStatus, logged()]).toEqual(['1', ['导入原片3张']])
})

test('whoever stops waiting for the count frees the window, and the import ends by itself', async () => {
  const { hold, sent, logged, isDone } = await openList('takePhotos')
  const release = hold('getImportProcess')
  await openChooser()
  await pick(three())
  const row = () => uploadProgress('takePhotos').get()?.[0]
  await expect.poll(() => [row()?.percent, sent('getImportProcess').length > 0], patiently).toEqual([100, true])
  await runningUploads.get(row()!.id)!()
  expect([row()!.state, runningUploads.size, isDone()]).toEqual(['unknown', 0, true])
  await release()
  await ended('takePhotos', 'done')
  expect([isDone(), logged()]).toEqual([true, ['导入原片3张']])
})

test('an import whose answer alone was lost is complete', async () => {
  const { answer, sent, logged, isDone } = await openList('takePhotos')
  answer('img/import', () => Promise.reject(new TypeError('fetch failed')))
  patience.sending = usualPatience.sending // the server takes its time over the files
  answer('getImportProcess', () => {
    const finishNum = sent('getImportProcess').length < 4 ? 1 : 3
    return Response.json({ code: 1, data: { imgNum: 3, finishNum, errorNum: 0 } })
  })
  await openChooser()
  await pick(three())
  await ended('takePhotos', 'done')
  expect([isDone(), logged(), sent('updateUploadRecordStatus')]).toEqual([true, ['导入原片3张'], []])
})

test.each([
  ['nothing', () => new Response(''), 'done'],
  ['a code of its own', () => Response.json({ code: 500, msg: '已收到' }), 'done'],
  ['code 0', () => Response.json({ code: 0, msg: '磁盘已满' }), 'failed'],
])('an import whose form is answered with %s is known by the counts, unless it is refused', async (_, reply, state) => {
  const { answer, sent } = await openList('exquisiteRepair', { status: 10 })
  answer('img/import', reply)
  answer('getImportProcess', { code: 1, data: { imgNum: 1, finishNum: 1, errorNum: 0 } })
  await openChooser()
  await pick([photo('1.jpg')], '精修')
  await ended('exquisiteRepair', state)
  const [form] = sent<{ files: File; isRepaire: string }>('img/import')
  expect([form!.files.name, form!.isRepaire, 'importActiveName' in form!]).toEqual(['1.jpg', '0', false])
})

test('an import is registered once, also where its answer is lost and nobody knows it again', async () => {
  const { loseAnswer, sent } = await openList('takePhotos')
  loseAnswer('saveUploadRecord')
  await openChooser()
  await pick(three())
  await opens('接口异常，请稍后重新导入')
  expect(sent('saveUploadRecord')).toHaveLength(1)
})

test('a damaged or vanished file is missed until it has come, and the log counts what arrived', async () => {
  const { logged, sent } = await openList('takePhotos')
  await openChooser()
  await pick([...three(), new File(['no picture'], '4.jpg', { type: 'image/jpeg' })])
  await ended('takePhotos', 'failed')
  expect(logged()).toEqual(['导入原片3张'])
  expect(notices()).toContain('1个文件导入失败，其余3个已导入')

  const gone = Object.assign(photo('4.jpg'), {
    slice: () => ({ arrayBuffer: () => Promise.reject(new Error('gone')) }),
  })
  await openChooser()
  await pick([gone])
  await ended('takePhotos', 'failed', 'failed')
  expect(notices()).toContain('文件 4.jpg 无法读取')
  expect(sent('img/import')).toHaveLength(1)

  await openChooser()
  await pick([photo('4.jpg', 'of the second camera')])
  await ended('takePhotos', 'done', 'failed', 'failed')
  expect(notices()).toContain('文件 4.jpg 无法读取')

  await openChooser()
  await pick([photo('4.jpg')])
  await ended('takePhotos', 'done', 'done', 'failed', 'failed')
  await expect.poll(notices, patiently).not.toContain('的导入没有完成')
})

test('of several damaged files all are to come again, together or one by one', async () => {
  const { loseAnswer, tasks } = await openList('takePhotos', { keepsKeys: true })
  const damaged = (name: string) => new File(['no picture'], name, { type: 'image/jpeg' })
  await openChooser()
  await pick([...three(), damaged('4.jpg'), damaged('5.jpg')])
  await ended('takePhotos', 'failed')

  await openChooser()
  expect(dialog()!.textContent).toContain('还缺：4.jpg、5.jpg')
  await pick([photo('5.jpg')])
  await ended('takePhotos', 'done', 'failed')

  await openChooser()
  expect(dialog()!.textContent).toContain('还缺：4.jpg。')
  loseAnswer('saveUploadRecord')
  await pick([photo('4.jpg')])
  await ended('takePhotos', 'done', 'done', 'failed')
  await expect.poll(notices, patiently).toBe('')
  expect(tasks()).toHaveLength(3)
})

test('a choice that cannot be registered is kept; nothing is sent in the name of who signs in next', async () => {
  const { cutOff, hold, sent, user } = await openList('takePhotos')
  const mend = cutOff('saveUploadRecord')
  await openChooser()
  await pick(three())
  await opens('接口异常，请稍后重新导入')
  mend()
  hold('img/import')
  await press('重试')
  await openChooser()
  await pick([photo('4.jpg')])
  await expect.poll(() => runningUploads.size, patiently).toBe(2)

  storedUser.set({ ...user, clerkId: user.clerkId + 1 })
  await expect.poll(() => runningUploads.size, patiently).toBe(0)
  const owners = sent('updateOrderArrange').map(({ clerkId }) => clerkId)
  expect([sent('img/import').length, owners, notices()]).toEqual([1, [user.clerkId, user.clerkId], ''])
})

test('without an image server the design sends folders and archives to the order service', async () => {
  const { names, media, logged, isDone, sent } = await openList('design', { status: 12, hasImageServer: false })
  await openChooser()
  await pick([photo('封面.jpg'), await archive('内页.zip', ['01.jpg', '02.jpg', '说明.txt'])], '相册')
  await ended('design', 'done')
  expect(names(4)).toEqual(['相册/内页/01.jpg', '相册/内页/02.jpg', '相册/封面.jpg'].sort())
  expect(media(4).photos.every(({ inCloud }) => inCloud)).toBe(true)
  expect([isDone(), logged()]).toEqual([true, ['导入设计片3张']])
  expect(sent('picture/import')[0]).toMatchObject({ isRepaire: '0', type: '0', status: '4' })
  expect(designStamp.get()).toBeTruthy()
})

test('an archive of a folder doubles nothing, and repairs in one replace what waits for them', async () => {
  const { names, media, records } = await openList('exquisiteRepair', { status: 10 })
  const states: string[] = []
  async function bring(files: File[]) {
    await openChooser()
    await pick(files)
    states.push('done')
    await ended('exquisiteRepair', ...states)
  }
  await bring([
    ...inFolder('相册', photo('01.jpg', '相册/01.jpg')),
    await archive('相册.zip', ['相册/01.jpg', '相册/02.jpg']),
  ])
  await bring(inFolder('摆台', photo('03.jpg')).concat(await archive('台历.zip', ['01.jpg'])))
  const all = ['台历/01.jpg', '摆台/03.jpg', '相册/01.jpg', '相册/02.jpg']
  expect(names(3)).toEqual(all)

  const asked = media(3).photos.find(({ folder, imgName }) => folder === '相册' && imgName === '02.jpg')!
  for (const repairAsked of [true, false]) {
    records.collection('photos').patch(asked.id, { repairAsked })
    await bring([await archive('相册.zip', ['02.jpg'])])
    expect(names(3)).toEqual(all)
  }
})

test('of a photo that bears the name of another, staff are asked with both before them whether it is its correction', async () => {
  const { media, names, records } = await openList('retouching', {
    status: 4,
    beyond: ['picture/getNamesakes data(*)', 'picture/settleNamesakes'],
  })
  async function bring(files: File[], ...states: string[]) {
    await openChooser()
    await pick(files)
    await ended('retouching', ...states)
  }
  await bring(inFolder('初修', photo('P001.jpg'), photo('P002.jpg')), 'done')
  const [first, second] = media(1).photos
  records.collection('photos').patch(first!.id, { remark: '去痣' })

  await bring([photo('p001.JPG', 'corrected'), photo('P002.jpg', 'of another camera')], 'done', 'done')
  expect(names(1)).toHaveLength(4)
  await expect.poll(notices, patiently).toContain('2张照片与已有照片同名')
  await click(document.querySelector('.el-notification'))
  await opens('同名照片：')
  expect(dialog()!.textContent).toMatch(/已有的照片.*初修\/P001.jpg.*新导入的照片.*p001.JPG/)
  await press('覆盖已有的照片')
  await expect.poll(() => dialog()?.textContent, patiently).toContain('初修/P002.jpg')
  await press('都保留')
  await expect.poll(dialog, patiently).toBeUndefined()
  expect(media(1).photos).toMatchObject([
    { id: first!.id, imgName: 'P001.jpg', remark: '去痣' },
    { digest: second!.digest },
    { imgName: 'P002.jpg' },
  ])
  expect(media(1).photos[0]!.digest).not.toBe(first!.digest)
})

test('cloud storage: what failed is named and sent again, and equal names get places of their own', async () => {
  const { answer, sent, names, logged, isDone, row, user } = await openList('takePhotos', { hasImageServer: false })
  const mend = answer('cloudStorage', ({ data }) =>
    String(data.key).endsWith('/2.jpg') ? new Response('', { status: 503 }) : undefined,
  )
  await openChooser()
  await pick(three())
  await expect.poll(() => document.body.textContent, patiently).toContain('有1张照片上传失败：2.jpg')
  expect([isDone(), names(0)]).toEqual([true, []])
  mend()
  await pressInBox('重新上传')
  await ended('takePhotos', 'done')
  await pressInBox('确定')
  expect([isDone(), logged(), sent('cloudStorage').length]).toEqual([true, ['导入原片3张'], 4])
  expect(sent('cloudStorage')[0]!.key).toMatch(
    new RegExp(`/erp/${user.storeId}/\\d{6}/${row().orderId}/1/0/\\d+/\\d.jpg$`),
  )

  await openChooser()
  await pick([photo('1.jpg', 'of the second camera'), photo('4 #.jpg')])
  await ended('takePhotos', 'done', 'done')
  expect(names(0)).toEqual(['1(2).jpg', '1.jpg', '2.jpg', '3.jpg', '4 #.jpg'])
})

test('cloud storage: where the session has ended, the photos go on once their owner has signed in again', async () => {
  const { answer, sent, names } = await openList('takePhotos', { hasImageServer: false })
  const renew = answer('getSignedUrl', { code: -3 })
  await openChooser()
  await pick([...three(), photo('4.jpg')])
  await expect.poll(() => sent('getSignedUrl').length, patiently).toBe(3)
  renew()
  sessionStamp.set('the next sign-in') // its token may be the same
  await ended('takePhotos', 'done')
  expect(names(0)).toHaveLength(4)
})

test('cloud storage: photos are registered and logged once, however many answers get lost', async () => {
  const { answer, loseAnswer, sent, logged, names } = await openList('takePhotos', { hasImageServer: false })
  loseAnswer('saveOrderImg')
  patience.sending = 3000 // the service files one photo after the other
  const filed = [0, 1]
  answer('getOrderImgs', () => {
    const count = filed.shift()
    if (count === undefined) return undefined
    const [first] = sent<{ OssUrl: string[] }>('saveOrderImg')
    const imgs = first!.OssUrl.slice(0, count).map((imgUrl, id) => ({ id, imgUrl }))
    return Response.json({ code: 1, data: { imgs } })
  })
  loseAnswer('insertLog')
  await openChooser()
  await pick([photo('1.jpg'), photo('婚纱 & 50%.jpg')])
  await ended('takePhotos', 'done')
  expect(sent('saveOrderImg')).toHaveLength(1)
  expect([names(0), logged()]).toEqual([['1.jpg', '婚纱 & 50%.jpg'], ['导入原片2张']])
})

test('cloud storage: whoever may not list photos imports them all the same, also when an answer gets lost', async () => {
  const { loseAnswer, refuse, names, logged } = await openList('takePhotos', { hasImageServer: false })
  loseAnswer('saveOrderImg')
  refuse('getOrderImgs', '无权限')
  await openChooser()
  await pick([photo('1.jpg')])
  await ended('takePhotos', 'done')
  expect([names(0), logged()]).toEqual([['1.jpg'], ['导入原片1张']])
})

test('cloud storage: a file is stored whatever the body says, and a refused record stops nothing', async () => {
  const { answer, refuse, sent } = await openList('takePhotos', { hasImageServer: false })
  answer('cloudStorage', () => new Response(''))
  answer('saveOrderImg', { code: 1 })
  refuse('saveUploadRecord', '记录已满')
  await openChooser()
  await pick([photo('1.jpg')])
  await ended('takePhotos', 'done')
  await pressInBox('确定')
  expect(sent('saveOrderImg')).toMatchObject([{ OssUrl: [expect.stringMatching(/1\.jpg$/)] }])
})

test('cloud storage: a torn photo is named, and giving it up keeps the others and is no 导入完成', async () => {
  const { names, logged, isDone, tasks } = await openList('retouching', { status: 4, hasImageServer: false })
  await openChooser()
  const [first, whole, last] = three()
  await pick([first!, new File([whole!.slice(0, -20)], '2.jpg', { type: whole!.type }), last!])
  await expect.poll(() => document.body.textContent, patiently).toContain('文件 2.jpg 已损坏，无法导入')
  await pressInBox('放弃')
  await ended('retouching', 'failed')
  expect([isDone(), names(1), logged(), tasks()[0]!.importStatus]).toEqual([
    true,
    ['1.jpg', '3.jpg'],
    ['导入初修片2张'],
    4,
  ])
  expect(document.body.textContent).not.toContain('导入完成')
})

test('films bring the state of the MV, and leave that of the shooting alone', async () => {
  const { media, round, isDone, sent } = await openList('takePhotos')
  await openRecord()
  await press('MV')
  expect(field('MV状态').closest('.el-select')!.textContent).toContain('未拍摄')
  const chooser = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (
    this: HTMLInputElement,
  ) {
    Object.defineProperty(this, 'files', { value: [new File([readFileSync('peers/demo-files/film.mp4')], '花絮.mp4')] })
    this.dispatchEvent(new Event('change'))
  })
  await press('选择视频')
  chooser.mockRestore()
  await press('确定', dialog())
  await ended('takePhotos', 'done')
  expect(media(0).videos).toMatchObject([{ videoName: '花絮.mp4' }])
  expect([round().mvStatus, isDone(), sent('video/import').length]).toEqual([1, false, 1])
})

test('a busy server takes a folder for later; nothing is done or earned before, and what was typed waits', async () => {
  const { answer, sent, at, go, isDone, tasks, records } = await openList('takePhotos')
  answer('getImportCount', { code: 1, data: 5 })
  await openChooser(() => type('备注', '两张卡'), '闲时导入')
  await pick([...three(), new File(['x'], '说明.txt')], '12月26日')
  await expect.poll(at, patiently).toBe('/guideSheetList')
  expect(tasks()).toMatchObject([{ folderPath: '12月26日', imgNum: 4, importStatus: 0 }])
  expect([isDone(), sent('updateOrderArrange')]).toEqual([false, []])
  advanceTasks(records, Date.now() + 60_000)
  expect(tasks()).toMatchObject([{ importStatus: 4, successNum: 0, errors: [{ filePath: '12月26日' }] }])
  await go('/takePhotos')
  await openRecord()
  expect(field('备注').value).toBe('两张卡')
})

test('a record alone is saved and logged; a refused one is offered again', async () => {
  const { refuse, logged, isDone } = await openList('retouching', { status: 4 })
  const mend = refuse('updateOrderArrange', '订单已锁定')
  await openRecord()
  await type('备注', '只调色')
  await press('仅保存记录')
  await press('确定', dialog())
  await expect.poll(toasts, patiently).toContain('订单已锁定')
  expect(logged()).toEqual([])
  mend()
  await openRecord()
  expect(field('备注').value).toBe('只调色')
  await press('确定', dialog())
  await expect.poll(() => [isDone(), logged()], patiently).toEqual([true, ['导入初修片0张']])
})

test('what was typed for the MV is saved with the record of the photos, whichever of them is shown', async () => {
  const { refuse, sent, round, isDone } = await openList('retouching', { status: 4 })
  const mend = refuse('updateOrderArrange', '订单已锁定')
  await openRecord()
  await type('备注', '只调色')
  await press('仅保存记录')
  await press('MV', dialog())
  await choose('MV状态', '制作中')
  await press('确定', dialog())
  await expect.poll(() => sent('updateOrderArrange').length, patiently).toBe(2)
  mend()
  await openRecord()
  expect(field('备注').value).toBe('只调色')
  await press('确定', dialog())
  await expect.poll(() => [isDone(), round().mvStatus], patiently).toEqual([true, 2])
})

test('a closed look bars imports, unless the user may import after it', async () => {
  await openList('exquisiteRepair', { status: 13 })
  storedRights.set({ ...storedRights.get(), exquisiteRepair_refiner_import: 0 })
  await press('导入')
  expect([toasts().at(-1), dialog()]).toEqual(['看版已结束，不可继续导入', undefined])
  storedRights.set({ ...storedRights.get(), exquisiteRepair_refiner_import: 1 })
  await openRecord()
})
