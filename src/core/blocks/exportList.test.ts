import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { crmApi, groupOrderSystem } from '@/common/apis'
import { toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { exportList } from '.'

const saved: { name: string; file: Promise<Blob> }[] = []
const blobs = new Map<string, Blob>()

beforeEach(() => {
  saved.length = 0
  vi.spyOn(URL, 'createObjectURL').mockImplementation((blob) => {
    blobs.set(`blob:${blobs.size}`, blob as Blob)
    return `blob:${blobs.size - 1}`
  })
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push({ name: this.download, file: Promise.resolve(blobs.get(this.href)!) })
  })
})
afterEach(() => {
  vi.restoreAllMocks()
})

test('rows go into a spreadsheet under the titles of the list', async () => {
  const done = await exportList({
    kind: 'rows',
    fileName: '产品.xlsx',
    columns: [
      { title: '', field: 'tick' },
      { title: '产品', field: 'name' },
      { title: '状态', field: 'status' },
      { title: '操作', field: 'actions' },
    ],
    cells: { status: ({ status }: { name: string | null; status: number }) => (status ? '下架' : '上架') },
    send: () =>
      Promise.resolve({
        ok: true,
        data: [
          { name: '圣经册', status: 0 },
          { name: null, status: 1 },
        ],
        msg: '',
      }),
  })
  expect([done, saved.map(({ name }) => name)]).toEqual([true, ['产品.xlsx']])
  const { read, utils } = await import('@e965/xlsx')
  const sheet = read(await (await saved[0]!.file).arrayBuffer()).Sheets.Sheet1!
  expect(utils.sheet_to_json(sheet, { header: 1 })).toEqual([
    ['产品', '状态'],
    ['圣经册', '上架'],
    ['', '下架'],
  ])
})

test('what customers have typed opens as text, never as a formula', async () => {
  const names = ['=HYPERLINK("http://elsewhere.example")', '+1+1', '-1+1', '@SUM(1)', '\t=1+1']
  const data = names.map((name) => ({ name }))
  const columns = [{ title: '姓名', field: 'name' }]
  await exportList({
    kind: 'rows',
    fileName: '顾客.xlsx',
    columns,
    send: () => Promise.resolve({ ok: true, data, msg: '' }),
  })
  const { read } = await import('@e965/xlsx')
  const sheet = read(await (await saved[0]!.file).arrayBuffer(), { cellFormula: true }).Sheets.Sheet1!
  const cells = names.map((_, row) => sheet[`A${row + 2}`])
  expect(cells.map(({ t, f, v }) => [t, f, v])).toEqual(names.map((name) => ['s', undefined, name]))
})

test.each([
  ['a file', crmApi, 'PK…', true],
  ['a file of another service', groupOrderSystem, 'PK…', true],
  ['a refusal', crmApi, '{"code":0,"msg":"没有可导出的数据"}', false],
  ['nothing', crmApi, '', false],
])('an export answered with %s', async (_, wrapper, body, isFile) => {
  openStudio().answer('export', () => new Response(body))
  const send = () => wrapper.post<Blob>('export', {}, { responseType: 'blob' })
  expect(await exportList({ kind: 'file', fileName: '客资列表.xlsx', send })).toBe(isFile)
  expect(saved).toHaveLength(isFile ? 1 : 0)
  if (!isFile) expect(toasts()).toContainEqual(expect.stringMatching(body ? '没有可导出的数据' : '无法识别'))
})
