import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, reactive, type Component } from 'vue'
import { VueDraggable } from 'vue-draggable-plus'
import { localStore } from '@/core/storage'
import { toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { showScreens } from '@test/screens'
import { kestrowDraggble, ColumnDrawer, TableColumnTransfer } from '.'
import type { CustomColumn } from '../../grid/columns.api'

let studio: ReturnType<typeof usePeers>
beforeEach(() => {
  studio = usePeers()
  signIn(studio.records)
})
let page: VueWrapper | undefined
afterEach(() => page?.unmount())

/** Columns by their names; those in brackets are hidden. */
const records = (...names: string[]): CustomColumn[] =>
  names.map((name, sort) => ({
    columnCode: name.replace(/\W/g, ''),
    columnName: name.replace(/\W/g, ''),
    columnStatus: name.startsWith('(') ? 0 : 1,
    sort,
  }))

interface Given {
  columns?: CustomColumn[]
  fixed?: number
  props?: object
  drawer?: Component
}

async function openDrawer({ columns = records('a', 'b', 'c', 'd'), fixed, props, drawer = ColumnDrawer }: Given) {
  if (fixed !== undefined) localStore.set('tableFixedObj', { orderManage: fixed, other: 1 })
  const events: unknown[][] = []
  const screen = defineComponent(
    () => () =>
      h(drawer, {
        allMessage: columns,
        ...props,
        onAddsave: (...saved: unknown[]) => events.push(saved),
        onDrawerclose: () => events.push([]),
      }),
  )
  page = (await showScreens({ '/orderManage/list': screen })).page
  const one = (name: string) => {
    const row = [...document.querySelectorAll('.entry')].find(({ textContent }) => textContent?.includes(name))!
    return {
      tick: () => row.querySelector('input')!.click(),
      pin: () => row.querySelector<HTMLElement>('.pin')!.click(),
      press: (key: string) => row.dispatchEvent(new KeyboardEvent('keydown', { key, ctrlKey: true })),
    }
  }
  return {
    one,
    events,
    all: () => document.querySelector<HTMLInputElement>('.column-drawer > .el-checkbox input')!,
    press: (text: string) =>
      [...document.querySelectorAll<HTMLElement>('footer button')]
        .find((button) => button.textContent === text)!
        .click(),
    drag: (...order: string[]) =>
      page!.findComponent(VueDraggable).vm.$emit(
        'update:modelValue',
        order.map((code) => columns.find(({ columnCode }) => columnCode === code)),
      ),
    /** Every column with its pin: "+" filled, "-" empty. */
    pins: () =>
      [...document.querySelectorAll('.entry')]
        .map((row) => {
          const pin = row.querySelector('.pin')
          return row.textContent!.trim() + (pin ? (pin.classList.contains('fixed') ? '+' : '-') : '')
        })
        .join(' '),
  }
}
type Drawer = Awaited<ReturnType<typeof openDrawer>>

test.each<[string, Given, (drawer: Drawer) => unknown, string]>([
  ['the first three shown columns have pins', {}, () => {}, 'a- b- c- d'],
  ['an empty pin fixes all up to it', {}, ({ one }) => one('c').pin(), 'a+ b+ c+ d'],
  ['a filled pin lets go of its column and all after it', { fixed: 3 }, ({ one }) => one('b').pin(), 'a+ b- c- d'],
  ['the first pin lets go of all', { fixed: 2 }, ({ one }) => one('a').pin(), 'a- b- c- d'],
  ['the next column takes the place of a hidden one', { fixed: 1 }, ({ one }) => one('a').tick(), 'a b+ c- d-'],
  ['dragging changes who is first', { fixed: 1 }, ({ drag }) => drag('d', 'a', 'b', 'c'), 'd+ a- b- c'],
  ['so does a key', { fixed: 1 }, ({ one }) => one('b').press('ArrowUp'), 'b+ a- c- d'],
  ['without pins', { props: { hiddenFixed: true } }, () => {}, 'a b c d'],
  ['order only', { props: { isOnlySort: true } }, () => {}, 'a b c d'],
])('pins: %s', async (_title, given, act, pins) => {
  const drawer = await openDrawer(given)
  await act(drawer)
  await flushPromises()
  expect(drawer.pins()).toBe(pins)
})

test('hands back the edited records and keeps the number of fixed columns for the screen', async () => {
  const drawer = await openDrawer({ columns: records('a', '(b)', 'c'), fixed: 0 })
  drawer.one('c').pin()
  drawer.drag('c', 'b', 'a')
  await flushPromises()
  drawer.press('确定')
  const [saved, closes] = drawer.events[0] as [CustomColumn[], number]
  expect(closes).toBe(1)
  expect(saved).toMatchObject([
    { columnCode: 'c', sort: 0, selectIndex: 0, fixed: 'left' },
    { columnCode: 'b', sort: 1, columnStatus: 0 },
    { columnCode: 'a', sort: 2, selectIndex: 1, fixed: 'left' },
  ])
  expect(localStore.get('tableFixedObj')).toEqual({ orderManage: 2, other: 1 })
})

test('the box above follows the others, and changes all of them', async () => {
  const columns = reactive(records('a', '(b)'))
  const { all, one, press } = await openDrawer({ columns })
  const state = () =>
    all().checked ? 'all' : all().closest('.el-checkbox')!.querySelector('.is-indeterminate') ? 'some' : 'none'
  const states = [state()]
  for (const act of [() => one('b').tick(), () => press('重置'), () => all().click()]) {
    act()
    await flushPromises()
    states.push(state())
  }
  expect(states).toEqual(['some', 'all', 'none', 'all'])
  expect(columns.map(({ columnStatus }) => columnStatus)).toEqual([1, 1])
})

test('the variants differ in what they store and hand back', async () => {
  const hidden = await openDrawer({ fixed: 1, props: { hiddenFixed: true } })
  hidden.press('确定')
  expect(localStore.get('tableFixedObj')).toMatchObject({ orderManage: 1 })
  page!.unmount()

  const finance = await openDrawer({ drawer: kestrowDraggble })
  finance.press('确定')
  expect(finance.events).toEqual([[expect.any(Array)]])
  page!.unmount()

  await openDrawer({ props: { filterColumnType: 48 } })
  expect(page!.findComponent(VueDraggable).props('disabled')).toBe(true)
})

test('the field dialog saves the known columns in the order chosen, and stays open on a refusal', async () => {
  const closed = vi.fn()
  const screen = defineComponent(
    () => () =>
      h(TableColumnTransfer, {
        value: ['b', 'gone', 'a'],
        data: ['a', 'b', 'c'].map((key) => ({ key, label: `列${key}` })),
        status: 3,
        setShowColumnListVisible: true,
        onClose: closed,
      }),
  )
  page = (await showScreens({ '/design': screen })).page
  const save = () => [...document.querySelectorAll<HTMLElement>('.el-dialog__footer button')].at(-1)!.click()

  save()
  await vi.waitFor(() => expect(closed).toHaveBeenLastCalledWith(true))
  const chosen = ['b', 'a'].map((key) => ({ columnName: `列${key}`, columnValue: key }))
  expect(studio.records.collection('columnChoices').all()).toMatchObject([{ status: 3, columns: chosen }])
  expect(toasts().at(-1)).toContain('保存成功')

  closed.mockClear()
  usePeers((request) =>
    request.url.endsWith('column/save') ? Response.json({ code: 0, msg: '字段过多', data: null }) : undefined,
  )
  save()
  await vi.waitFor(() => expect(toasts().at(-1)).toContain('字段过多'))
  expect(closed).not.toHaveBeenCalled()
})
