import { expect, expectTypeOf, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { dialog, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { amountColumn, codeColumn, DataGrid, ListPage, useGridColumns, type CustomColumn, type SortOrder } from '.'
import { codeTable, usePagedList, type List } from '../blocks'
import { localValue } from '../storage'

type Row = Record<string, unknown>
interface Query {
  customerName: string
  sources: string[]
  seryIds: number[]
  orderType?: number
  clerkType: number
  clerkIds: number[]
  sort: SortOrder
}

const blank = (): Query => ({ customerName: '', sources: [], seryIds: [], clerkType: 0, clerkIds: [], sort: [] })
const sources = codeTable([
  { code: '2', text: 'PC录单' },
  { code: '3', text: 'APP录单' },
])
const packages = [
  { label: '周岁', value: 8 },
  { label: '全家福', value: 9 },
]
const staff = [{ label: '叶清欢', value: 9 }]
const fixedCounts = localValue<Record<string, number>>('tableFixedObj')

type Options = Parameters<typeof useGridColumns<Row, Query>>[0]

/** A list on the columns of the shootings; `asked` gives the query of its last load. */
async function openList(options: Options = {}) {
  const load = vi.fn(async (_query: Query) => ({
    ok: true as const,
    msg: '',
    data: { content: [{ id: 1, orderNum: 'SO1', orderSource: 3 }] as Row[], totalElements: 30 },
  }))
  const forget = vi.fn()
  function setup() {
    const list = usePagedList({ load, defaults: blank })
    const columns = useGridColumns<Row, Query>({
      list,
      columnType: 3,
      filters: {
        customerName: { text: true, field: 'customerName' },
        orderSource: { options: sources.options, field: 'sources' },
        orderType: { options: [{ label: '儿童', value: 0 }], single: true, field: 'orderType' },
        seryName: { options: packages, searchable: true, field: 'seryIds' },
        photographer: { options: staff, forget, field: (clerkIds) => ({ clerkType: 1, clerkIds }) },
        guidance: { options: staff, field: (clerkIds) => ({ clerkType: 3, clerkIds }) },
      },
      ...options,
    })
    return { list, columns }
  }
  let state!: ReturnType<typeof setup>
  const screen = defineComponent(() => {
    state = setup()
    const { list, columns } = state
    return () => h(ListPage, { list }, { search: () => null, default: () => h(DataGrid<Row>, { list, columns }) })
  })
  const opened = await openScreen(screen, { route: '/takePhotos' })
  const saves = () => opened.sent('saveColumns') as { columnType: number; customColumnList: CustomColumn[] }[]
  const column = (code: string) => state.columns.columns.find(({ field }) => field === code)
  return { ...opened, ...state, load, forget, saves, column, asked: () => load.mock.lastCall![0] }
}

const heading = (title: string) =>
  [...document.querySelectorAll('.data-grid th')].find(({ textContent }) => textContent?.includes(title))!
const panel = () => document.querySelector('.grid-filter')!
const marked = () =>
  [...document.querySelectorAll('.filter.active')].map((mark) => mark.closest('th')!.textContent!.trim())
async function filter(title: string, ...presses: (string | (() => unknown))[]) {
  heading(title).querySelector<HTMLElement>('.filter')!.click()
  await settled()
  for (const step of presses) await (typeof step === 'string' ? press(step, panel()) : step())
}
async function typeInPanel(text: string) {
  await type(panel().querySelector('input')!.placeholder, text, panel())
}

test.each<[string, (string | (() => unknown))[], string, Partial<Query>]>([
  ['订单来源', ['APP录单', '筛选'], '重置', { sources: ['3'] }],
  ['客户1姓名', [() => typeInPanel('王'), '筛选'], '重置', { customerName: '王' }],
  ['套系名称', [() => typeInPanel('全'), '全家福', '筛选'], '重置', { seryIds: [9] }],
  ['服务类型', ['儿童'], '全部', { orderType: 0 }],
])(
  'the filter of %s writes into the query, searches from the first page, and goes again',
  async (title, steps, undo, fields) => {
    const { list, asked } = await openList()
    await list.changePage(2)
    await filter(title, ...steps)
    const firstPage = { ...blank(), pageNumber: 1, pageSize: 10 }
    expect([asked(), marked()]).toEqual([{ ...firstPage, ...fields }, [title]])
    await filter(title, undo)
    expect([asked(), marked()]).toEqual([firstPage, []])
  },
)

test('the headings follow the query: of two that share fields the later is marked, and 重置 clears all', async () => {
  const { list, columns, asked, forget } = await openList()
  list.query.sources = ['2']
  await filter('摄影师', '叶清欢', '筛选')
  forget.mockClear()
  await filter('引导师', '叶清欢', '筛选')
  await columns.headers!.sort!({ field: 'openOrderTime', order: 'desc' })
  expect(asked()).toMatchObject({
    clerkType: 3,
    clerkIds: [9],
    sort: [{ property: 'openOrderTime', direction: 'desc' }],
  })
  expect(marked()).toEqual(['引导师', '订单来源'])
  expect(forget.mock.calls).toEqual([['/takePhotos', 'photographer']])

  await press('重置')
  expect(asked()).toMatchObject(blank())
  expect([marked(), columns.headers!.sorting]).toEqual([[], undefined])
})

test('a screen clears filters and sort for a new tab without a load', async () => {
  const { list, columns, load } = await openList()
  Object.assign(list.query, { sources: ['2'], orderType: 0, sort: [{ property: 'a', direction: 'asc' }] })
  columns.clearFilters()
  columns.clearSort()
  expect(list.query).toEqual(blank())
  expect(load).toHaveBeenCalledOnce()
})

test('how columns show their values, and which of them sort, is data', async () => {
  const { column } = await openList({
    kinds: { orderSource: codeColumn(sources), orderNum: { ...amountColumn, sortable: true } },
    filters: { openOrderTime: { text: true, field: 'customerName' } },
    sortsFiltered: false,
  })
  expect(document.querySelector('td[data-field=orderSource]')!.textContent).toBe('APP录单')
  expect(column('orderNum')).toMatchObject({ align: 'right', width: 140, sortable: true })
  expect([column('openOrderTime')!.sortable, column('photographerDate')!.sortable]).toEqual([false, true])
})

test('new widths are saved together and found again; hidden columns and fixed ones are respected', async () => {
  openStudio()
  fixedCounts.set({ takePhotos: 1 })
  const { columns, column, saves, close } = await openList()
  expect(['orderNum', 'customerName'].map((code) => column(code)!.fixed)).toEqual(['left', undefined])
  expect(column('spouseName')).toBeUndefined()

  const widths = { orderNum: 210, customerName: 90, seryName: 300 }
  for (const [code, width] of Object.entries(widths)) columns.resize(code, width)
  await expect.poll(saves).toHaveLength(1)
  close()
  const again = await openList()
  expect(Object.keys(widths).map((code) => again.column(code)!.width)).toEqual(Object.values(widths))
})

test('a width goes to the list in which it was dragged, and is there when that comes back', async () => {
  const columnType = ref(3)
  const { columns, column, saves } = await openList({ columnType })
  columns.resize('orderNum', 80)
  for (const [shown, width] of [
    [4, 140],
    [3, 80],
  ] as const) {
    columnType.value = shown
    await settled()
    expect(column('orderNum')!.width).toBe(width)
  }
  expect(saves()).toMatchObject([{ columnType: 3 }])
})

test.each(['重新加载', '查询'])(
  'columns that failed to load come with %s, and nothing is saved in their place',
  async (button) => {
    const allow = openStudio().refuse('column/getList', '列设置已被锁定')
    const { columns, column, saves, sent } = await openList()
    columns.resize('orderNum', 90)
    await columns.arrange()
    allow()
    const before = sent('column/getList').length
    await press(button)
    expect([column('orderNum')!.width, saves(), sent('column/getList').length - before]).toEqual([140, [], 1])
    expect(document.querySelectorAll('.grid-row')).toHaveLength(1)
  },
)

test('the drawer changes nothing until its columns are saved; a column that is hidden takes its filter along', async () => {
  const { list, column, refuse, asked } = await openList()
  await filter('订单来源', 'PC录单', '筛选')
  list.query.seryIds = [8] // by the search form
  await press('列设置')
  await expect.poll(dialog).toBeDefined()
  await press('订单来源', dialog())
  await press('套系名称', dialog())
  dialog()!.querySelector<HTMLElement>('.pin')!.click()

  const allow = refuse('saveColumns', '列设置已被锁定')
  await press('确定')
  expect([toasts().at(-1), fixedCounts.get()]).toEqual(['列设置已被锁定', undefined])
  expect(column('orderSource')).toBeDefined()

  allow()
  await press('确定')
  expect([toasts().at(-1), fixedCounts.get()]).toEqual(['保存成功', { takePhotos: 1 }])
  expect([column('orderSource'), column('orderNum')!.fixed]).toEqual([undefined, 'left'])
  expect([asked().sources, column('seryName'), asked().seryIds]).toEqual([[], undefined, [8]])
})

test('leaving the drawer without saving is asked first', async () => {
  const { columns, column, saves } = await openList()
  const arranging = columns.arrange()
  await expect.poll(dialog).toBeDefined()
  await press('重置', dialog())
  const escape = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape' }))
  escape()
  await pressInBox('取消')
  expect(dialog()).toBeDefined()
  escape()
  await pressInBox('确定')
  await arranging
  expect([column('orderNum')?.title, saves()]).toEqual(['订单号', []])
})

test('the compiler knows the columns by the row, and the fields of filters by the query', () => {
  expectTypeOf((list: List<{ orderNum: string }, Query>) => [
    useGridColumns({ list, kinds: { orderNum: amountColumn }, filters: { orderNum: { field: 'sources' } } }),
    // @ts-expect-error no field of the row
    useGridColumns({ list, kinds: { orderNo: amountColumn } }),
    // @ts-expect-error no field of the query
    useGridColumns({ list, filters: { orderNum: { field: 'source' } } }),
  ]).toBeFunction()
})
