import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref, type Component } from 'vue'
import { localStore } from '@/core/storage'
import { pressInBox, toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { showScreens } from '@test/screens'
import { buildOrderFilters, columnDrawerMixin, DataGrid, orderFilterSources, tableColumnMixin, useGridColumns } from '.'
import type { CustomColumn } from './columns.api'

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
        customerName: { text: true },
        orderSource: {
          options: [
            { label: 'PC录单', value: '2' },
            { label: 'APP录单', value: '3' },
          ],
          field: 'sources',
        },
        orderType: { options: [{ label: '儿童', value: 0 }], single: true },
        seryName: {
          searchable: true,
          options: [
            { label: '周岁', value: 8 },
            { label: '全家福', value: 9 },
          ],
          field: 'seryIds',
        },
        photographer: { options: [{ label: '叶清欢', value: 9 }], field: (clerkIds) => ({ clerkType: 1, clerkIds }) },
        guidance: { options: [{ label: '叶清欢', value: 9 }], field: (clerkIds) => ({ clerkType: 3, clerkIds }) },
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
  await vi.waitFor(() => expect(document.querySelector('.data-grid th')?.textContent).toBeTruthy())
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
const panel = '.grid-filter'
const openFilter = async (title: string) => {
  ;(await find('.data-grid th', title)).querySelector<HTMLElement>('.filter')!.click()
  await vi.waitFor(() => expect(document.querySelector(panel)?.textContent).toBeTruthy())
}
const type = async (text: string) => {
  const input = document.querySelector<HTMLInputElement>(`${panel} input`)!
  input.value = text
  input.dispatchEvent(new Event('input'))
  await flushPromises()
}

test.each<[string, string, () => unknown, object]>([
  ['several choices', '订单来源', () => press(`${panel} label`, 'APP录单'), { sources: ['3'] }],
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
  await press(`${panel} button`, '儿童')
  await openFilter('服务类型')
  await press(`${panel} button`, '全部')
  expect(changes).toEqual([{ orderType: 0 }, { orderType: '' }])
})

test('of two headers that fill the same fields only the later one is marked', async () => {
  const { screen, changes } = listScreen()
  await show({ '/takePhotos': screen })
  for (const column of ['摄影师', '引导师']) {
    await openFilter(column)
    await press(`${panel} label`, '叶清欢')
    await press(`${panel} button`, '筛选')
  }
  expect(changes.at(-1)).toEqual({ clerkType: 3, clerkIds: [9] })
  const marked = () =>
    [...document.querySelectorAll('.filter.active')].map((mark) => mark.closest('th')!.textContent!.trim())
  await vi.waitFor(() => expect(new Set(marked())).toEqual(new Set(['引导师'])))
})

test('new widths are saved together and found again; hidden columns and fixed ones are respected', async () => {
  localStore.set('tableFixedObj', { takePhotos: 1 })
  const { screen, columns } = listScreen()
  await show({ '/takePhotos': screen })
  const codes = () => columns().columns.map(({ type, field = type, fixed }) => (fixed ? `${field}:${fixed}` : field))
  expect(codes().slice(0, 2)).toEqual(['orderNum:left', 'customerName'])
  expect(codes().at(-1)).toBe('seq:right')
  expect(codes()).not.toContain('spouseName')

  const widths = { orderNum: 210, customerName: 90, seryName: 300 }
  for (const [property, resizeWidth] of Object.entries(widths)) columns().resize(property, resizeWidth)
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
  columns().resize('seq', 90)
  refused = undefined
  retry.click()
  await find('.data-grid th', '订单号')
  expect(document.querySelectorAll('.grid-row')).not.toHaveLength(0)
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
