import { describe, expect, test } from 'vitest'
import { h, shallowReactive, shallowRef } from 'vue'
import { field, press, rowOf, settled, tick, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { amountColumn, DataGrid, tickColumn, type Chosen, type GridColumn, type GridHeaders, type Sorting } from '.'
import { storedRights } from '../session'
import { columnsBetween, groupHeadings, placeColumns } from './table/layout'

interface Guest {
  id?: number
  name: string
  price?: number | string | null
  kind?: number
}

const names = ['王雨晴', '李思远', '赵梓萱', '陈一诺']
/** As a server sends them: new objects each time. */
const guests = (...ids: number[]): Guest[] => ids.map((id) => ({ id, name: names[id - 1]! }))
const usual: GridColumn<Guest>[] = [tickColumn, { field: 'name', title: '姓名' }, { field: 'actions' }]

async function openGrid(rows: Guest[], props: object = {}) {
  const list = shallowReactive({ rows, view: 1, searched: '' })
  const ticked = shallowRef<Guest[]>([])
  const opened: Guest[] = []
  const given = { list, columns: usual, onOpen: (row: Guest) => opened.push(row), ...props }
  await openScreen({
    render: () =>
      h(
        DataGrid<Guest>,
        { ...given, ticked: ticked.value, 'onUpdate:ticked': (now = []) => (ticked.value = now) },
        'actions' in props
          ? {}
          : { actions: ({ row }: { row: Guest }) => h('input', { placeholder: `${row.name}的备注` }) },
      ),
  })
  async function load(next: Guest[], view = list.view, searched = list.searched) {
    Object.assign(list, { rows: next, view, searched })
    await settled()
  }
  return { ticked, opened, load, tickedIds: () => ticked.value.map(({ id }) => id) }
}

const shownNames = () => [...document.querySelectorAll('td[data-field=name]')].map(({ textContent }) => textContent)
async function keys(...all: string[]) {
  for (const key of all) {
    document.querySelector('[role=grid]')!.dispatchEvent(new KeyboardEvent('keydown', { key }))
    await settled()
  }
}

describe('ticks', () => {
  test.each([
    { keepTicks: undefined, atFirst: [1, 3], reloaded: [], elsewhere: [4], searched: [] },
    { keepTicks: 'reloads', atFirst: [1, 3], reloaded: [3], elsewhere: [4], searched: [] },
    { keepTicks: 'pages', atFirst: [3, 1], reloaded: [3], elsewhere: [3, 4], searched: [] },
    { keepTicks: 'searches', atFirst: [3, 1], reloaded: [3], elsewhere: [3, 4], searched: [3] },
  ])(
    'kept over $keepTicks, and never for a row that is gone',
    async ({ keepTicks, atFirst, reloaded, elsewhere, searched }) => {
      const { ticked, tickedIds, load } = await openGrid(guests(1, 2, 3), { keepTicks })
      await tick('赵梓萱', '王雨晴')
      expect(tickedIds()).toEqual(atFirst)

      const fresh = guests(2, 3)
      await load(fresh)
      expect(tickedIds()).toEqual(reloaded)
      if (reloaded.length) expect(ticked.value[0]).toBe(fresh[1])

      await load(guests(4), 2)
      await press('全选')
      expect(tickedIds()).toEqual(elsewhere)
      await press('全选')
      expect(tickedIds()).toEqual(elsewhere.slice(0, -1))

      await load(guests(1), 3, '王')
      expect(tickedIds()).toEqual(searched)
    },
  )

  test('all means all that can be ticked, and the screen may take ticks away', async () => {
    const { ticked, tickedIds } = await openGrid(guests(1, 2, 3), { canTick: ({ id }: Guest) => id !== 2 })
    const heading = () => document.querySelector('th .tick')!.getAttribute('aria-checked')
    await tick('李思远')
    await press('全选')
    expect([tickedIds(), heading()]).toEqual([[1, 3], 'true'])
    ticked.value = ticked.value.slice(1)
    await settled()
    expect([rowOf('王雨晴').getAttribute('aria-selected'), heading()]).toEqual(['false', 'mixed'])
  })

  test('rows without ids, or with the same, are told apart', async () => {
    const rows = [{ id: 7, name: '王雨晴' }, { id: 7, name: '李思远' }, { name: '赵梓萱' }]
    const { ticked } = await openGrid(rows)
    await tick('李思远')
    expect(ticked.value).toEqual([rows[1]])
  })
})

test('what is typed in a row, and the mark of the current one, stay with the record when the rows move', async () => {
  const { load, opened } = await openGrid(guests(1, 2))
  await type('李思远的备注', '周六取件')
  await keys('End')
  const fresh = [...guests(3, 4, 2, 1), { name: '还没有保存的' }]
  await load(fresh)
  expect(names.map((name) => field(`${name}的备注`).value)).toEqual(['', '周六取件', '', ''])
  expect(document.querySelector('[role=grid]')!.getAttribute('aria-activedescendant')).toBe(rowOf('李思远').id)
  await keys('Enter')
  expect(opened[0]).toBe(fresh[2])
})

test('what is typed in a row shows in none of the next page', async () => {
  const { load } = await openGrid(guests(1, 2))
  await type('李思远的备注', '周六取件')
  await load(guests(3, 4), 2)
  expect(names.slice(2).map((name) => field(`${name}的备注`).value)).toEqual(['', ''])
})

test('where rows are picked, a click anywhere on one ticks it, but none in its field', async () => {
  const { tickedIds } = await openGrid(guests(1, 2), { picks: true })
  const states = []
  for (const target of ['[data-field=name]', 'input', '.tick']) {
    rowOf('李思远').querySelector<HTMLElement>(target)!.click()
    await settled()
    states.push(tickedIds())
  }
  expect(states).toEqual([[2], [2], []])
})

test('a double click opens a row, but not one on its box or in its field, and leaves no word selected', async () => {
  const { opened } = await openGrid(guests(1))
  getSelection()!.selectAllChildren(rowOf('王雨晴'))
  for (const part of ['.tick', 'input', '[data-field=name]']) {
    rowOf('王雨晴')
      .querySelector(part)!
      .dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  }
  expect(opened).toHaveLength(1)
  expect(getSelection()!.isCollapsed).toBe(true)
})

test('a row offers what its user may do and what fits it; a right click lists the same, but on selected text', async () => {
  openStudio()
  storedRights.set({ orderManage_info: 1, guest_merge: 0 })
  const done: string[] = []
  const action = (text: string, more: object = {}) => ({
    text,
    run: ({ name }: Guest) => done.push(text + name),
    ...more,
  })
  const actions = [
    action('编辑', { right: ['guest_all', 'orderManage_info'] }),
    action('删除', { right: 'guest_delete' }),
    action('合并', { deniedBy: 'guest_merge' }),
    action('打印', { deniedBy: 'guest_print' }),
    action('退款', { shown: ({ id }: Guest) => id === 2 }),
    action('核销', { disabled: ({ id }: Guest) => id === 1 }),
  ]
  await openGrid(guests(1, 2), { actions, columns: usual.slice(0, 2) })
  const offered = (name: string) => [...rowOf(name).querySelectorAll('button')].map(({ textContent }) => textContent)
  expect([offered('王雨晴'), offered('李思远')]).toEqual([
    ['编辑', '打印', '核销'],
    ['编辑', '打印', '退款', '核销'],
  ])
  await press('核销', rowOf('王雨晴'))
  await press('核销', rowOf('李思远'))

  const rightClick = () =>
    rowOf('李思远')
      .querySelector('[data-field=name]')!
      .dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, button: 2 }))
  getSelection()!.selectAllChildren(rowOf('李思远'))
  const isLeftToBrowser = rightClick()
  getSelection()!.empty()
  expect([isLeftToBrowser, rightClick()]).toEqual([true, false])
  await settled()
  const entries = [...document.querySelectorAll<HTMLElement>('.mx-context-menu-item')]
  expect(entries.map(({ textContent }) => textContent!.trim())).toEqual(offered('李思远'))
  entries[2]!.click()
  await settled()
  expect(done).toEqual(['核销李思远', '退款李思远'])
})

describe('headings', () => {
  const rows: Guest[] = [
    { id: 1, name: '王雨晴', price: '900.5', kind: 0 },
    { id: 2, name: '李思远', price: null, kind: 1 },
    { id: 3, name: '王梓萱', price: 1200, kind: 1 },
  ]
  const kinds = [
    { label: '儿童', value: 0 },
    { label: '婚纱', value: 1 },
  ]
  const columns: GridColumn<Guest>[] = [
    tickColumn,
    { field: 'name', title: '姓名', filter: { text: true } },
    { field: 'price', title: '价格', sortable: true, ...amountColumn },
    { field: 'kind', title: '类型', filter: { options: kinds, single: true } },
  ]

  test.each([
    ['amounts', ['900.5', null, 1200]],
    ['percentages', ['9.5%', null, '10%']],
  ])('without a server the grid sorts by itself, %s as numbers and empty cells last', async (_, prices) => {
    const priced = rows.map((row, place) => ({ ...row, price: prices[place] }))
    await openGrid(priced, { columns })
    for (const order of [
      ['王雨晴', '王梓萱', '李思远'],
      ['王梓萱', '王雨晴', '李思远'],
      ['王雨晴', '李思远', '王梓萱'],
    ]) {
      await press('按价格排序')
      expect(shownNames()).toEqual(order)
    }
  })

  test.each([
    [3, false],
    [12, true],
  ])('of %i rows in all, it says that only the page is sorted: %s', async (total, isSaid) => {
    await openGrid(rows, { columns, list: { rows, total } })
    const isSorted = () => document.querySelector('[title=仅排序本页]') !== null
    expect(isSorted()).toBe(false)
    await press('按价格排序')
    expect(isSorted()).toBe(isSaid)
  })

  test('and filters by itself; rows that it hides lose their ticks', async () => {
    const { tickedIds } = await openGrid(rows, { columns })
    await press('全选')
    await press('筛选姓名')
    await type('支持回车筛选', '王')
    await press('筛选')
    expect([shownNames(), tickedIds()]).toEqual([
      ['王雨晴', '王梓萱'],
      [1, 3],
    ])
    await press('筛选类型')
    await press('儿童')
    expect(shownNames()).toEqual(['王雨晴'])
    await press('筛选类型')
    await press('全部')
    expect(shownNames()).toHaveLength(2)
  })

  test('with a server it only asks, and knows choices made of several fields again', async () => {
    const pair = (val: number) => [{ key: 'seryId', val }]
    const options = () => [8, 9].map((id) => ({ label: `套系${id}`, value: pair(id) }))
    const asked: unknown[] = []
    const headers: GridHeaders = {
      chosen: { name: [pair(8)] },
      sorting: { field: 'name', order: 'asc' },
      filter: (column: string, chosen: Chosen) => asked.push([column, chosen]),
      sort: (sorting?: Sorting) => asked.push(sorting),
    }
    await openGrid(rows, {
      headers,
      columns: [{ field: 'name', title: '姓名', sortable: true, filter: { options, searchable: true } }],
    })
    await press('筛选姓名')
    expect(document.querySelector('.grid-filter label.is-checked')!.textContent).toBe('套系8')
    await type('检索', '9')
    await press('套系9')
    await press('筛选')
    await press('按姓名排序')
    expect(asked).toEqual([['name', [pair(8), pair(9)]], { field: 'name', order: 'desc' }])
    expect(shownNames()).toEqual(rows.map(({ name }) => name))
  })

  test('sums are written like the cells above them', async () => {
    await openGrid(rows, { columns, sums: { price: 2100.5, kind: 0 } })
    const sums = [...document.querySelectorAll('tfoot td')].map(({ textContent }) => textContent!.trim())
    expect(sums).toEqual(['合计', '', amountColumn.formatter({ cellValue: 2100.5 }), '0'])
  })
})

describe('layout', () => {
  const columns: GridColumn<Guest>[] = [
    { field: 'actions', width: 100, fixed: 'right' },
    { field: 'name', minWidth: 100, group: '客户' },
    { field: 'kind', minWidth: 200, group: '客户' },
    // @ts-expect-error A field that the row doesn't have fails the type check.
    { field: 'prise', visible: false },
    { field: 'id', width: '50', fixed: 'left' },
  ]

  test.each([
    ['too little room', 300, {}, [50, 100, 200, 100]],
    ['a column that would be cut', 290, {}, [50, 124, 200, 100]],
    ['a dragged edge before it', 290, { name: 100 }, [50, 100, 200, 100]],
    ['room to share', 550, {}, [50, 133, 267, 100]],
    ['a column dragged below its least width', 500, { kind: 40 }, [50, 310, 40, 100]],
    ['all dragged', 500, { name: 60, kind: 40 }, [50, 60, 290, 100]],
  ])('widths with %s', (_, room, dragged, widths) => {
    expect(placeColumns(columns, room, new Map(Object.entries(dragged))).map(({ px }) => px)).toEqual(widths)
  })

  test('fixed columns give way where they would cover all others', () => {
    const many = columns.map((column) => ({ ...column, fixed: column.fixed ?? ('left' as const) }))
    const sides = placeColumns(many, 300, new Map()).map(({ fixed }) => fixed)
    expect(sides).toEqual(['left', undefined, undefined, 'right'])
  })

  test('columns out of view leave their room, and neighbours share their group', () => {
    const placed = placeColumns(columns, 0, new Map())
    expect(columnsBetween(placed, 160, 200)).toMatchObject([
      { id: 'id' },
      { gap: 100 },
      { id: 'kind' },
      { id: 'actions' },
    ])
    expect(groupHeadings(placed)).toMatchObject([{ span: 1 }, { group: '客户', span: 2 }, { span: 1 }])
  })
})
