import { expect, test, vi } from 'vitest'
import { links } from '@/common/links'
import { handOver } from '@/common/order-lists'
import { storedRights } from '@/core/session'
import { orderRow, photoFigures } from '@test/imageServer'
import {
  changeElsewhere,
  choose,
  click,
  dialog,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { blankUploadRecord, demoAccounts, demoPassword, selectionRounds, useComputer } from '@test/selection'
import { settingsOf } from '@test/settling'
import type { StudioOptions } from '@test/studio'
import { authorisation } from '../handOver'
import { selectionScreens } from '../routes'

const opened = (title: string) => vi.waitFor(() => expect(dialog()?.textContent).toContain(title), 20_000).then(settled)
const told = (text: string) => expect.poll(toasts, { timeout: 10_000 }).toContain(text)

async function openAt(
  which: keyof ReturnType<typeof selectionRounds>,
  prepare?: (studio: Studio) => unknown,
  options?: StudioOptions,
) {
  const studio = openStudio(options)
  const computer = useComputer((address) => address.includes('missing') && 'HTTP')
  const round = selectionRounds(studio.records)[which]
  prepare?.(studio)
  const row = orderRow(studio.records, round)
  handOver(row.orderNum)
  const editor = { path: links.previewEditor, component: { render: () => null } }
  const screen = await openScreen([...selectionScreens, editor])
  const queries = () =>
    computer.windows.map(({ route }) => Object.fromEntries(new URLSearchParams(route.split('?')[1])))
  return { ...screen, ...computer, round, row, queries }
}
const changeSettings = ({ records }: Pick<Studio, 'records'>, fields: object) =>
  records.collection('storeSettings').patch(settingsOf(records, 1).id, fields)

test.each([
  ['withoutSource', '开始选片 备注 订单详情 更换选片类型 重拍 安排工作'],
  ['begun', '开始选片 备注 订单详情 查看 先睹为快 重拍 安排工作'],
  ['finished', '开始选片 备注 订单详情 查看 打印 先睹为快 重拍 安排工作'],
] as const)('a selection that is %s offers %s', async (which, texts) => {
  const { row } = await openAt(which)
  const buttons = [...rowOf(row.orderNum).querySelectorAll('td[data-field=actions] button')]
  expect(buttons.flatMap(({ textContent }) => textContent?.trim() || []).join(' ')).toBe(texts)
})

test('customers of the whole group are found', async () => {
  const { sent } = await openAt('begun')
  expect(sent('erpOrder/list').at(-1)!.storeIds).toEqual([1, 2, 3])
})

test('the source is asked for, and the window gets the round with its names whole', async () => {
  const { row, windows, queries } = await openAt('withoutSource', ({ records }) => {
    const { customerId } = records.collection('orders').find(selectionRounds(records).withoutSource.orderId)!
    records.collection('customers').patch(customerId, { name: '甲&乙 #1' })
  })
  await press('开始选片')
  await opened('选择选片类型')
  await click(dialog()!.querySelector('input[type=radio]'))
  await press('进入选片')
  expect(windows).toMatchObject([{ name: row.arrangeNum, route: expect.stringMatching(/^#\/choosePhotos\?/) }])
  expect(queries()[0]).toMatchObject({ selectImgStatus: '0', orderId: String(row.orderId), name: '甲&乙 #1' })
  expect(queries()[0]).not.toHaveProperty('randomToken')
})

test('the source can be corrected until something is picked', async () => {
  const { row, queries, records, round } = await openAt('withoutSource', ({ records: studio }) =>
    studio.collection('rounds').patch(selectionRounds(studio).withoutSource.id, { selectImgStatus: 1 }),
  )
  await press('更换选片类型')
  await opened('选择选片类型')
  await click(dialog()!.querySelector('input[type=radio]'))
  await press('进入选片')
  await press('开始选片')
  expect(queries().map(({ selectImgStatus }) => selectImgStatus)).toEqual(['0', '0'])

  const { stages } = records.collection('rounds').find(round.id)!
  records.collection('rounds').patch(round.id, { stages: { ...stages, select: { ...stages.select, status: 2 } } })
  await press('更换选片类型', rowOf(row.orderNum))
  await told('已有照片入选，不能再更换选片类型')
})

test("a finished selection opens only with a manager's account, as long as the store wants that", async () => {
  const screen = await openAt('finished')
  await press('开始选片')
  await opened('店长授权')
  for (const [role, password, words] of [
    ['店长', 'guessed', '账号或密码错误'],
    ['前台', demoPassword, '该账号不是本店店长，无法授权'],
    ['店长', demoPassword, '授权成功'],
  ] as const) {
    expect(screen.windows).toEqual([])
    await type('店长账号', demoAccounts.find((demo) => demo.role === role)!.account)
    await type('店长密码', password)
    await press('确定')
    await told(words)
  }
  expect(authorisation.get()).toEqual({ randomToken: screen.queries()[0]!.randomToken, selectStatus: '1' })

  changeSettings(screen, { validReselect: 0 })
  await press('开始选片')
  expect([screen.windows.length, authorisation.get()]).toEqual([2, { randomToken: '', selectStatus: 0 }])
})

test('a selection that was finished or opened again since the list was loaded is guarded as it is now', async () => {
  const { records, round, queries, windows } = await openAt('begun')
  const setStatus = (status: number) => {
    const { stages } = records.collection('rounds').find(round.id)!
    records.collection('rounds').patch(round.id, { stages: { ...stages, select: { ...stages.select, status } } })
  }
  setStatus(1)
  await press('开始选片')
  await opened('店长授权')
  await press('取消')
  expect(windows).toEqual([])
  setStatus(2)
  await press('开始选片')
  expect([queries()[0]!.selectStatus, authorisation.get()]).toEqual(['2', { randomToken: '', selectStatus: '2' }])
})

test('photos that lie in another store are fetched instead of opening the window', async () => {
  const { sent, windows } = await openAt('unsynced')
  await press('开始选片')
  await opened('未同步照片5张')
  await press('同步')
  expect([sent('sync/imgToLocalStore'), windows]).toMatchObject([[{ status: 1 }], []])
  await told('正在同步，您可以在导入队列查看')
})

test('photos that count as lacking though no store has them keep nobody out', async () => {
  const { answer, windows } = await openAt('unsynced')
  answer('sync/imgToLocalStore', { code: 1, data: { recordId: null, msg: '没有需要同步的照片' } })
  await press('开始选片')
  await opened('未同步照片5张')
  await press('同步')
  await told('没有需要同步的照片')
  await press('直接进入选片')
  expect(windows).toHaveLength(1)
})

test('while photos are being compressed the user decides', async () => {
  const { records, round, windows } = await openAt('incomplete')
  const { orderId, growNum } = round
  const running = { orderId, growNum, status: 1, storeId: 1, clerkId: 1, uploadTime: '', imgNum: 30, importStatus: 1 }
  records.collection('uploadRecords').insert({ ...blankUploadRecord, ...running })
  for (const [answer, count] of [
    ['取消', 0],
    ['确定', 1],
  ] as const) {
    await press('开始选片')
    await pressInBox(answer)
    expect(windows).toHaveLength(count)
  }
})

test.each([
  ['img/checkServer', new Response(null, { status: 404 })],
  ['findStoreById/', new Response(null, { status: 500 })],
  ['getOriginBeginImgCount', Response.json({ code: 0, msg: '订单不存在' })],
])('no window opens when %s fails', async (path, reply) => {
  const { answer, sent, windows } = await openAt('incomplete')
  answer(path, () => reply.clone())
  await press('开始选片')
  expect([sent(path).length > 0, windows]).toEqual([true, []])
})

test.each([
  ['getOriginBeginImgCount', { code: 1 }],
  ['getSettingInfo', { code: 0, msg: '没有权限' }],
])('the source is asked for and the window opens though %s answers %j', async (path, reply) => {
  const { answer, queries } = await openAt('withoutSource')
  answer(path, reply)
  await press('开始选片')
  await opened('选择选片类型')
  await press('进入选片')
  expect(queries()).toMatchObject([{ selectImgStatus: path === 'getSettingInfo' ? '0' : '1' }])
})

test('who must cache first needs a folder that is there', async () => {
  const { cacheIn, home, queries } = await openAt('incomplete', () =>
    storedRights.set({ ...storedRights.get(), choosePhotosList_cacheBeforeSelect: 1 }),
  )
  await press('开始选片')
  await told('请设置选片图片缓存位置')
  cacheIn(`${home}/gone`)
  await press('开始选片')
  await told('选片图片缓存目录已被删除，请重新设置选片图片缓存位置')
  cacheIn()
  await press('开始选片')
  await expect.poll(queries).toMatchObject([{ cacheBeforeSelect: '1' }])
})

test('caching from the list tells what failed, settles no source, and obeys the store', async () => {
  const screen = await openAt('withoutSource', undefined, { beyond: ['selectedFilm/saveSelectCacheSetting'] })
  const { records, round, row, cacheIn, downloads } = screen
  await press('缓存')
  await told('请选择缓存订单')
  const photos = records.collection('photos')
  photos.patch(photos.where({ orderId: round.orderId, status: 1 })[0]!.id, { file: 'missing' })
  cacheIn()
  await tick(row.orderNum)
  await press('缓存')
  await told('缓存结束，2个文件缓存失败')
  expect(downloads).toHaveLength(2 * photoFigures(records, round, 1).imgNum)
  expect(records.collection('rounds').find(round.id)!.selectImgStatus).toBeNull()

  await press('缓存设置')
  await opened(row.arrangeNum)
  for (const [days, words] of [
    ['0', '请输入选片文件缓存清除周期'],
    ['-1', '选片文件缓存清除周期不能小于等于0'],
    ['7', '保存成功'],
  ] as const) {
    await type('清除周期', days)
    if (days === '7') await click(dialog()!.querySelector('.el-switch'))
    await press('保存')
    await told(words)
  }
  expect(JSON.parse(await screen.host.readText(`${screen.home}/cache-log.js`))).toEqual({
    address: screen.home,
    cacheClearTime: 7,
  })
  await press('缓存')
  await told('选片缓存已关闭')
})

test('a save in a window loads the list again', async () => {
  const { sent } = await openAt('begun')
  const before = sent('erpOrder/list').length
  changeElsewhere('isChoosePhotosDialog', '1')
  await settled()
  expect(sent('erpOrder/list')).toHaveLength(before + 1)
})

test("a finished selection is browsed from its picks, and all of those aren't all photos", async () => {
  const { sent, round } = await openAt('finished')
  await press('查看')
  await opened(`照片${round.refinedNum}张`)
  await press('全选', dialog())
  await press('导出照片/视频')
  await pressInBox('取消')
  expect(sent('img/export')).toMatchObject([{ status: 2, isAll: 0, imgIds: { length: round.refinedNum } }])
  expect(sent('insertLog')).toMatchObject([{ actionId: 182, content: '导出选片' }])
})

test('先睹为快 leads to a new activity of the customer once the photos are in the cloud', async () => {
  const { answer, router, row } = await openAt('begun')
  const undo = answer('pre/activities', { code: 0, data: { ossStatus: 0, activityStatus: 0 } })
  await press('先睹为快')
  expect(document.body.textContent).toContain('暂无上传图片')
  await pressInBox('确定')
  undo()
  await press('先睹为快')
  expect(router.currentRoute.value.query).toMatchObject({ orderId: String(row.orderId), name: row.customerName })
})

test('photos are put into a product from the list', async () => {
  const { records, round, row } = await openAt('begun')
  const [product] = records.collection('orderProducts').where({ orderId: round.orderId })
  await tick(row.orderNum)
  await press('产品照片')
  await opened('先添加产品')
  await press('保存')
  await told('请先添加产品')
  await choose('添加产品', product!.productName)
  const tile = dialog()!.querySelectorAll('.photo-tile')[10]!
  await click(tile)
  await press('保存')
  const copies = records.collection('photos').where({ orderId: round.orderId, status: 2 })
  expect(copies[10]!.detailIds).toEqual([product!.id])
})

test("the list changes no finished selection without the manager's account either", async () => {
  const { row, round, records, sent } = await openAt('finished')
  await tick(row.orderNum)
  await press('产品照片')
  await opened('店长授权')
  await press('取消')
  expect(dialog()).toBeUndefined()

  await press('查看')
  await opened('全选')
  await press('全选', dialog())
  await press('删除', dialog())
  await opened('店长授权')
  expect(sent('deleteImg')).toEqual([])
  await type('店长账号', demoAccounts.find(({ role }) => role === '店长')!.account)
  await type('店长密码', demoPassword)
  await press('确定')
  await pressInBox('确定')
  await told('删除成功')
  // nobody retouches a selection that holds nothing any more
  expect(records.collection('rounds').find(round.id)!.stages.select.status).toBe(2)
})

test('recordings show their length and size', async () => {
  const { records } = await openAt('begun')
  const [record] = records.collection('soundRecords').where({ storeId: 1 })
  records.collection('soundRecords').patch(record!.id, { timeLength: 3725, fileSize: 1_572_864 })
  await press('选片录音')
  await opened('01时02分05秒1.50MB')
})
