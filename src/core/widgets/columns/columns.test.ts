import { expect, test, vi } from 'vitest'
import { VueDraggable } from 'vue-draggable-plus'
import { press, settled } from '@test/page'
import { openScreen } from '@test/screen'
import { ColumnDrawer } from '.'
import type { CustomColumn } from '../../keptLists'

/** Columns by their names; those in brackets are hidden. */
const columns = (...names: string[]): CustomColumn[] =>
  names.map((name, sort) => ({
    columnCode: name.replace(/\W/g, ''),
    columnName: name.replace(/\W/g, ''),
    columnStatus: name.startsWith('(') ? 0 : 1,
    sort,
  }))

async function openDrawer(props: object) {
  const save = vi.fn(async (_records: CustomColumn[]) => true)
  const given = { records: columns('a', 'b', 'c', 'd'), fixedCount: 0, save, ...props }
  const { page } = await openScreen(ColumnDrawer, { props: given })
  const entries = () => [...document.querySelectorAll('.entry')]
  const list = page.findComponent(VueDraggable)
  return {
    page,
    save,
    list,
    one(name: string) {
      const row = entries().find(({ textContent }) => textContent?.includes(name))!
      return {
        tick: () => row.querySelector('input')!.click(),
        pin: () => row.querySelector<HTMLElement>('.pin')!.click(),
        press: (key: string) => row.dispatchEvent(new KeyboardEvent('keydown', { key, ctrlKey: true })),
      }
    },
    drag(...order: string[]) {
      const listed = list.props('modelValue') as CustomColumn[]
      list.vm.$emit(
        'update:modelValue',
        order.map((code) => listed.find(({ columnCode }) => columnCode === code)),
      )
    },
    /** Every column with its pin: "+" filled, "-" empty. */
    pins: () =>
      entries()
        .map((row) => {
          const pin = row.querySelector('.pin')
          const mark = pin?.classList.contains('fixed') ? '+' : '-'
          return row.textContent!.trim() + (pin ? mark : '')
        })
        .join(' '),
  }
}
type Drawer = Awaited<ReturnType<typeof openDrawer>>

test.each<[string, object, (drawer: Drawer) => unknown, string]>([
  ['the first three shown columns have pins', {}, () => {}, 'a- b- c- d'],
  ['an empty pin fixes all up to it', {}, ({ one }) => one('c').pin(), 'a+ b+ c+ d'],
  ['a filled pin lets go of its column and all after it', { fixedCount: 3 }, ({ one }) => one('b').pin(), 'a+ b- c- d'],
  ['the first pin lets go of all', { fixedCount: 2 }, ({ one }) => one('a').pin(), 'a- b- c- d'],
  ['the next column takes the place of a hidden one', { fixedCount: 1 }, ({ one }) => one('a').tick(), 'a b+ c- d-'],
  ['dragging changes who is first', { fixedCount: 1 }, ({ drag }) => drag('d', 'a', 'b', 'c'), 'd+ a- b- c'],
  ['so does a key', { fixedCount: 1 }, ({ one }) => one('b').press('ArrowUp'), 'b+ a- c- d'],
  ['without pins', { fixedCount: undefined }, () => {}, 'a b c d'],
  ['order only', { only: 'order' }, () => {}, 'a b c d'],
  ['ticks only', { only: 'ticks' }, ({ one }) => one('b').press('ArrowUp'), 'a- b- c- d'],
])('pins: %s', async (_title, props, act, pins) => {
  const drawer = await openDrawer(props)
  await act(drawer)
  await settled()
  expect(drawer.pins()).toBe(pins)
})

test('the drawer saves an edited copy, and answers with it and the number of fixed columns', async () => {
  const records = columns('a', '(b)', 'c')
  const { one, drag, save, page } = await openDrawer({ records })
  one('c').pin()
  drag('c', 'b', 'a')
  await press('确定')
  const saved = [
    { columnCode: 'c', sort: 0, selectIndex: 0, fixed: 'left' },
    { columnCode: 'b', sort: 1, columnStatus: 0 },
    { columnCode: 'a', sort: 2, selectIndex: 1, fixed: 'left' },
  ]
  expect(save.mock.calls).toMatchObject([[saved]])
  expect(page.emitted('answer')).toMatchObject([[{ records: saved, fixedCount: 2 }]])
  expect(records).toEqual(columns('a', '(b)', 'c'))
})

test('the box above follows the others, and changes all of them', async () => {
  const { one, pins } = await openDrawer({ records: columns('a', '(b)') })
  const all = () => document.querySelector<HTMLInputElement>('.column-drawer > .el-checkbox input')!
  const state = () => {
    if (all().checked) return 'all'
    return all().closest('.el-checkbox')!.querySelector('.is-indeterminate') ? 'some' : 'none'
  }
  const states = [state()]
  const acts: (() => unknown)[] = [() => one('b').tick(), () => press('重置'), () => all().click()]
  for (const act of acts) {
    await act()
    await settled()
    states.push(state())
  }
  expect(states).toEqual(['some', 'all', 'none', 'all'])
  expect(pins()).toBe('a- b-')
})
