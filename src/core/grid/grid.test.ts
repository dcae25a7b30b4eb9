import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref, type Component } from 'vue'
import { bus } from '@/core/bus'
import { localStore, sessionStore } from '@/core/storage'
import { pressInBox, toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { showScreens } from '@test/screens'
import { buildOrderFilters, columnDrawerMixin, DataGrid, orderFilterSources, tableColumnMixin, useGridColumns } from '.'
import type { CustomColumn } from './columns.api'
import { keepStaffFilterState, staffFilterState } from './filters/memory'

const shootings = 3 // `columnType` of the shooting list

interface SavedColumns {
  columnType: number
  customColumnList: CustomColumn[]
}

let studio: ReturnType<typeof usePeers>
let sent: { path: string; body: string }[]
let refusal: string
let refused: RegExp | undefined
let page: VueWrapper | undefined
beforeEach(() => {
  sent = []
  refused = undefined
  refusal = '列设置已被锁定'
  studio = usePeers(async (request) => {
    const path = new URL(request.url).pathname
    sent.push({ path, body: await request.text() })
    if (refused?.test(path)) return Response.json({ code: 0, msg: refusal, data: null })
  })
  signIn(studio.records)
})
afterEach(() => {
  page?.unmount()
  document.body.innerHTML = ''
})
const saves = () =>
  sent.filter(({ path }) => path.endsWith('saveColumns')).map(({ body }) => JSON.parse(body) as SavedColumns)

const rows = [{ orderNum: 'SO1', customerName: '王雨晴' }, { orderNum: 'SO2' }]

/** A list screen; `changes` collects what its header filters ask of the server. */
function listScreen() {
  const changes: object[] = []
  let columns!: ReturnType<typeof useGridColumns>
  const screen = defineComponent(() => {
    columns = useGridColumns({
      columnType: shootings,
      filters: {
        customerName: { panel: 'FilterInput' },
        orderSource: {
          options: [
            { label: 'PC录单', value: '2' },
            { label: 'APP录单', value: '3' },
          ],
          field: 'sources',
        },
        orderType: { options: [{ label: '儿童', value: 0 }], single: true },
        seryName: {
          panel: 'FilterExcel',
          options: [
            { label: '周岁', value: 8 },
            { label: '全家福', value: 9 },
          ],
          field: 'seryIds',
        },
        photographer: { panel: 'FilterExtend', field: (clerkIds) => ({ clerkType: 1, clerkIds }) },
        guidance: { panel: 'FilterExtend', field: (clerkIds) => ({ clerkType: 3, clerkIds }) },
        dresser: { panel: 'OrganizationFilter', field: 'dresserIds' },
      },
      changed: (fields) => changes.push(fields),
      saveDelay: 20,
    })
    return () => h(DataGrid, { list: { rows }, columns })
  })
  return { screen, changes, columns: () => columns }
}

async function show(screens: Record<string, Component>) {
  const shown = await showScreens(screens)
  page = shown.page
  await vi.waitFor(() => expect(document.querySelector('.vxe-header--column')?.textContent).toBeTruthy())
  return shown
}

const find = (selector: string, text: string) =>
  vi.waitFor(() => {
    const found = [...document.querySelectorAll<HTMLElement>(selector)].find((element) =>
      element.textContent?.includes(text),
    )
    if (!found) throw new Error(`no ${selector} with ${text}`)
    return found
  })
const press = async (selector: string, text: string) => {
  ;(await find(selector, text)).click()
  await flushPromises()
}
const panel = '.vxe-table--filter-wrapper'
const openFilter = async (title: string) => {
  ;(await find('.vxe-header--column', title)).querySelector<HTMLElement>('.vxe-cell--filter')!.click()
  await vi.waitFor(() => expect(document.querySelector(`${panel}.is--active`)?.textContent).toBeTruthy())
}
const type = async (text: string) => {
  const input = document.querySelector<HTMLInputElement>(`${panel} input`)!
  input.value = text
  input.dispatchEvent(new Event('input'))
  await flushPromises()
}

test.each<[string, string, () => unknown, object]>([
  ['several choices', '订单来源', () => press(`${panel} li`, 'APP录单'), { sources: ['3'] }],
  ['a text', '客户1姓名', () => type('王'), { customerName: '王' }],
  [
    'searched choices',
    '套系名称',
    async () => {
      await type('全')
      expect(document.querySelector(panel)!.textContent).not.toContain('周岁')
      await press(`${panel} label`, '全家福')
    },
    { seryIds: [9] },
  ],
])('header filters become query fields: %s', async (_title, column, choose, fields) => {
  const { screen, changes } = listScreen()
  await show({ '/takePhotos': screen })
  await openFilter(column)
  await choose()
  await press(`${panel} button`, '筛选')
  expect(changes).toEqual([fields])

  await openFilter(column)
  await press(`${panel} button`, '重置')
  const [name] = Object.keys(fields)
  expect(changes.at(-1)).toEqual({ [name!]: column === '客户1姓名' ? '' : [] })
})

test('a single choice filters at once', async () => {
  const { screen, changes } = listScreen()
  await show({ '/takePhotos': screen })
  await openFilter('服务类型')
  await press(`${panel} li`, '儿童')
  await openFilter('服务类型')
  await press(`${panel} li`, '全部')
  expect(changes).toEqual([{ orderType: 0 }, { orderType: '' }])
})

test('a grid without server filters its rows by the text itself; empty cells never match', async () => {
  const columns = [{ field: 'customerName', title: '客户', filterRender: { name: 'FilterInput' } }]
  await show({ '/': { render: () => h(DataGrid, { list: { rows }, columns }) } })
  await openFilter('客户')
  await type('雨')
  await press(`${panel} button`, '筛选')
  await vi.waitFor(() => expect(document.querySelectorAll('.vxe-body--row')).toHaveLength(1))
})

test('staff filters reach the list on screen only, and come back when opened again', async () => {
  const [shown, hidden] = [listScreen(), listScreen()]
  const { go } = await show({ '/retouching': hidden.screen, '/takePhotos': shown.screen })
  await go('/takePhotos')

  await openFilter('摄影师')
  await press('.el-select-dropdown__item', '何嘉树')
  await press(`${panel} button`, '筛选')
  expect([shown.changes, hidden.changes]).toEqual([[{ clerkType: 1, clerkIds: [6] }], []])
  expect(document.querySelector(`${panel}.is--active`)).toBeNull()
  expect((await find('.vxe-header--column', '摄影师')).className).toContain('is--filter-active')

  const requests = sent.length
  await openFilter('摄影师')
  expect(document.querySelector(panel)!.textContent).toContain('何嘉树')
  expect(sent.length).toBe(requests) // the staff are known until the next sign-in
  await press(`${panel} button`, '重置')
  expect(shown.changes.at(-1)).toEqual({ clerkType: 1, clerkIds: [] })
  await openFilter('摄影师')
  expect(document.querySelector(panel)!.textContent).not.toContain('何嘉树')

  shown.columns().clear()
  await flushPromises()
  await openFilter('化妆师')
  await press(`${panel} button`, '确定')
  expect(shown.changes.at(-1)).toEqual({ dresserIds: [] })
  expect(sessionStore.get('/takePhotos_dresser')).toEqual([])
})

test('of two headers that fill the same fields only the later one is marked', async () => {
  const { screen, changes } = listScreen()
  await show({ '/takePhotos': screen })
  for (const column of ['摄影师', '引导师']) {
    await openFilter(column)
    await press('.el-select-dropdown__item', '叶清欢')
    await press(`${panel} button`, '筛选')
  }
  expect(changes.at(-1)).toEqual({ clerkType: 3, clerkIds: [9] })
  const marked = () => [...document.querySelectorAll('.is--filter-active')].map(({ textContent }) => textContent)
  await vi.waitFor(() => expect(new Set(marked())).toEqual(new Set(['引导师'])))
})

test('the photo-control board filters by names and hears of resets by an event of its own', async () => {
  const { screen, changes } = listScreen()
  await show({ '/takenControl': screen })
  const reset = vi.fn()
  const stop = bus.on('renderFilterCZ', reset)
  await openFilter('摄影师')
  await press('.el-select-dropdown__item', '何嘉树')
  await press(`${panel} button`, '筛选')
  expect(changes).toEqual([{ clerkType: 1, clerkIds: ['何嘉树'] }])
  await openFilter('摄影师')
  await press(`${panel} button`, '重置')
  expect(reset).toHaveBeenCalled()
  stop()
})

test.each([
  ['/takePhotos', [], [2]],
  ['/clientResourceManage', [1], [2]],
])('%s remembers its staff filters', (path, first, second) => {
  keepStaffFilterState({ path, property: 'a', values: [1], columnIndex: 3 })
  keepStaffFilterState({ path, property: 'b', values: [2], columnIndex: 4 })
  expect([staffFilterState(path, 'a'), staffFilterState(path, 'b')]).toEqual([first, second])
})

test('new widths are saved together and found again; hidden columns and fixed ones are respected', async () => {
  localStore.set('tableFixedObj', { takePhotos: 1 })
  const { screen, columns } = listScreen()
  await show({ '/takePhotos': screen })
  const codes = () => columns().columns.map(({ field, fixed }) => (fixed ? `${field}:${fixed}` : field))
  expect(codes().slice(0, 2)).toEqual(['orderNum:left', 'customerName'])
  expect(codes().at(-1)).toBe('serialNumber:right')
  expect(codes()).not.toContain('spouseName')

  const widths = { orderNum: 210, customerName: 90, seryName: 300 }
  for (const [property, resizeWidth] of Object.entries(widths)) columns().resize({ column: { property, resizeWidth } })
  await vi.waitFor(() => expect(saves()).toHaveLength(1))
  page!.unmount()

  const again = listScreen()
  await show({ '/takePhotos': again.screen })
  const found = again.columns().columns.map(({ field, width }) => [field, width])
  expect(Object.fromEntries(found)).toMatchObject(widths)
})

test('columns that failed to load are offered again, and nothing is saved in their place', async () => {
  refused = /getList$/
  const { screen, columns } = listScreen()
  await showScreens({ '/takePhotos': screen }).then((shown) => (page = shown.page))
  const retry = await find('.el-empty button', '重新加载')
  columns().resize({ column: { property: 'serialNumber', resizeWidth: 90 } })
  refused = undefined
  retry.click()
  await find('.vxe-header--column', '订单号')
  expect(document.querySelectorAll('.vxe-body--row')).not.toHaveLength(0)
  expect(saves()).toEqual([])
})

test('a table without a drawer saves each width at once, and a screen may save in its own way', async () => {
  const { drawercoaylist, handDragend } = tableColumnMixin({ columnType: shootings })
  await vi.waitFor(() => expect(drawercoaylist.value).not.toHaveLength(0))
  await handDragend(66, 110, { property: 'customerName' })
  const saved = saves()[0]!.customColumnList.find(({ columnCode }) => columnCode === 'customerName')
  expect(saved?.width).toBe(66)

  const own = { handledrawer: vi.fn(), handleaddsave: vi.fn() }
  const screen = tableColumnMixin({ columnType: shootings, ...own })
  expect(own.handledrawer).toHaveBeenCalled()
  screen.drawercoaylist.value = drawercoaylist.value
  await screen.handDragend(70, 66, { property: 'customerName' })
  expect(own.handleaddsave).toHaveBeenCalledWith(drawercoaylist.value)
  expect(saves()).toHaveLength(1)
})

/** What a screen with a column drawer supplies; nothing is loaded. */
function drawerScreen() {
  const screen = {
    drawerlist: ref<CustomColumn[]>([{ columnCode: 'a', columnName: 'A', columnStatus: 1, sort: 0, width: 1 }]),
    drawershow: ref(true),
    statusIndex: ref(0),
    columnType: ref(10),
    handledrawer: vi.fn(),
    saveDelay: 20,
  }
  return { ...screen, ...columnDrawerMixin(screen) }
}
const toWidth = (resizeWidth: number) => ({ column: { property: 'a', resizeWidth } })

test('a column drawer closes once its columns are saved', async () => {
  const { handleaddsave, drawerlist, drawershow, statusIndex, handledrawer } = drawerScreen()
  refused = /saveColumns$/
  handleaddsave(drawerlist.value, 1)
  await vi.waitFor(() => expect(toasts().at(-1)).toContain(refusal))
  expect([drawershow.value, statusIndex.value]).toEqual([true, 0])

  refused = undefined
  handleaddsave(drawerlist.value, 1)
  await vi.waitFor(() => expect(toasts().at(-1)).toContain('保存成功'))
  expect([drawershow.value, statusIndex.value]).toEqual([false, 1])
  expect(handledrawer).toHaveBeenCalledWith()
})

test('only the last of quick saves is sent, to the list that was shown', async () => {
  const { handleaddsave, onResizable, drawerlist, drawershow, columnType } = drawerScreen()
  handleaddsave(drawerlist.value, 1)
  onResizable(toWidth(80))
  columnType.value = 11
  await vi.waitFor(() => expect(saves()).toHaveLength(1))
  expect(saves()).toMatchObject([{ columnType: 10, customColumnList: [{ width: 80 }] }])
  expect(drawershow.value).toBe(true)
})

test('a width survives a reload that comes before its save', async () => {
  const { onResizable, drawerlist } = drawerScreen()
  const loaded = () => drawerlist.value.map((column) => ({ ...column, width: 1 }))
  drawerlist.value.push({ ...drawerlist.value[0]!, columnCode: 'b' })
  onResizable(toWidth(80))
  drawerlist.value = loaded()
  onResizable({ column: { property: 'b', resizeWidth: 90 } })
  await vi.waitFor(() => expect(saves()).toMatchObject([{ customColumnList: [{ width: 80 }, { width: 90 }] }]))
})

test('leaving the drawer without saving is asked first', async () => {
  const { handledrawerclose, drawershow, handledrawer } = drawerScreen()
  for (const [answer, isOpen] of [
    ['取消', true],
    ['确定', false],
  ] as const) {
    const closing = handledrawerclose()
    await pressInBox(answer)
    await closing
    expect(drawershow.value).toBe(isOpen)
  }
  expect(handledrawer.mock.calls).toEqual([[false]])
})

test('order filters: a later source replaces an earlier one, and an option filters by all its fields', async () => {
  const sources = await orderFilterSources
  const seryName = (seryId: number) => ({ seryName: [{ seryName: `套系${seryId}`, seryId }] })
  const { filters } = buildOrderFilters([...sources, seryName(1), seryName(2)])
  expect(filters.seryName).toMatchObject([
    {
      label: '套系2',
      value: [
        { key: 'seryName', val: '套系2' },
        { key: 'seryId', val: 2 },
      ],
    },
  ])
  const filled = Object.entries(filters).filter(([, options]) => options.length === 3)
  expect(filled.map(([name]) => name)).toEqual([
    'orderSource',
    'photographerStatus',
    'beginnerStatus',
    'selectStatus',
    'refinerStatus',
    'designerStatus',
  ])
})

test('rows are reached and ticked by keyboard', async () => {
  const ticked = ref<object[]>([])
  const picked = vi.fn()
  const screen = () =>
    h(DataGrid<object>, {
      list: { rows },
      columns: [{ type: 'checkbox' }, { field: 'orderNum' }],
      ticked: ticked.value,
      'onUpdate:ticked': (next) => (ticked.value = next ?? []),
      onCellDblclick: ({ row }: { row: object }) => picked(row),
    })
  await showScreens({ '/takePhotos': screen }).then((shown) => (page = shown.page))
  const grid = await vi.waitFor(() => document.querySelector('.vxe-body--row')!.closest('.data-grid')!)
  for (const key of ['ArrowDown', 'ArrowDown', ' ', 'ArrowDown', 'Enter']) {
    grid.dispatchEvent(new KeyboardEvent('keydown', { key }))
    await flushPromises()
  }
  expect(ticked.value).toEqual([rows[1]])
  expect(picked).toHaveBeenCalledExactlyOnceWith(rows[1])
})
