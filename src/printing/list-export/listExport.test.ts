import { expect, onTestFinished, test, vi } from 'vitest'
import { cellsOf, click, dialog, press, rowOf, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import ListExport from './ListExport.vue'

// fetched now, not in the middle of a test
await import('./ExportFields.vue')

const records = [
  ['orderNum', '订单号', 0],
  ['customerName', '客户姓名', 1],
  ['clothingImages', '服装图片', 1],
  ['selectStatus', '选片状态', 0],
  ['mvStatus', 'MV状态(外包)', 0],
].map(([columnCode, columnName, columnStatus], sort) => ({ columnCode, columnName, columnStatus, sort }))

const open = (kind?: string) =>
  openScreen(ListExport, {
    props: {
      list: { asked: async () => ({ isArrears: '1' }), total: 7, page: 2, size: 50 },
      columns: { records },
      columnType: 10,
      kinds: [{ text: '导出', kind }],
    },
  })
const boxes = () => [...dialog()!.querySelectorAll('.el-checkbox')]
const offered = () => boxes().map(({ textContent }) => textContent.trim())
const tickField = (text: string) => click(boxes()[offered().indexOf(text)]!.querySelector('input'))

test('columns go out in the order of ticking, also those that a search hides', async () => {
  const { sent, refuse } = await open('shootingOrders')
  await press('导出')
  expect(offered()).toEqual(['全选', '订单号', '客户姓名', '选片状态', 'MV状态(外包)'])
  await tickField('选片状态')
  await tickField('订单号')
  await type('搜索字段', 'mv状态(')
  expect(offered()).toEqual(['全选', 'MV状态(外包)'])

  refuse('excel/export/photoOrder', '导出任务过多')
  const fields = async () => {
    await press('开始导出')
    return (sent('excel/export/photoOrder').at(-1)!.columns as { field: string }[]).map(({ field }) => field)
  }
  expect(await fields()).toEqual(['customerName', 'selectStatus', 'orderNum'])
  expect(sent('excel/export/photoOrder')[0]).toMatchObject({
    isArrears: '1',
    pageNumber: 2,
    pageSize: 50,
    columnType: 10,
    operationType: 1,
    export: 0,
  })
  await tickField('全选')
  expect(await fields()).toEqual(['mvStatus'])
  await tickField('全选')
  await press('开始导出')
  expect([toasts().at(-1), sent('excel/export/photoOrder').length]).toEqual(['至少选中一条数据！', 2])
  await type('搜索字段', '')
  await press('恢复默认值')
  expect(await fields()).toEqual(['customerName'])
})

test.each([
  ['servicesByOrder', '服务订单（按订单）'],
  ['servicesByProduct', '服务订单（按产品）'],
])('%s is a job of its own kind', async (kind, name) => {
  await open(kind)
  await press('导出')
  await press('开始导出')
  expect(cellsOf(name).进展).toMatch(/0%|成功/)
})

test('the records ask again only while a job runs, and a file that is gone is told', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { records, user, sent } = await open()
  const jobs = records.collection('exportJobs')
  const job = { clerkId: user.clerkId, name: '大列表', createTime: '', readyAt: Infinity, filePath: '/gone' }
  const ids = [jobs.insert(job).id, jobs.insert(job).id]
  async function requestsAfterATurn() {
    vi.advanceTimersByTime(10_000)
    await settled()
    return sent('excel/export/list').length
  }
  await press('导出记录')
  expect([cellsOf('大列表').进展, await requestsAfterATurn()]).toEqual(['0%', 2])
  for (const id of ids) jobs.patch(id, { readyAt: 0 })
  expect([await requestsAfterATurn(), await requestsAfterATurn()]).toEqual([3, 3])

  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(null, { status: 404 }))
  await press('下载', rowOf('大列表'))
  expect(toasts()).toEqual(['文件不存在或已过期，请重新导出'])
})
