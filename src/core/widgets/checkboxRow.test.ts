import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import CheckboxRow from './CheckboxRow.vue'

test('a filter row reports no restriction when all boxes are ticked, and when none is', async () => {
  const entries = ['直营店', '加盟店', '合作店'].map((name, index) => ({ id: index + 1, name }))
  const props = { name: '门店类型', options: entries.slice(0, 2) }
  const row = mount(CheckboxRow, { props, attachTo: document.body })
  const click = (box: number) => row.findAll('input')[box]!.trigger('click')
  const isAll = () => row.get('input').element.checked
  const reported = () => row.emitted('filter')?.at(-1)?.[0]

  expect(row.findAll('input').map(({ element }) => element.checked)).toEqual([true, false, false])
  await click(0)
  expect(row.emitted('filter')).toBe(undefined)
  await click(0)
  expect([reported(), isAll()]).toEqual([[], true])
  await click(1)
  expect([reported(), isAll()]).toEqual([[2], false])
  await click(2)
  expect([reported(), isAll()]).toEqual([[], false])

  // a box that came later doesn't make up for one that isn't ticked
  await row.setProps({ options: entries })
  await click(3)
  await click(1)
  expect([reported(), isAll()]).toEqual([[3, 1], false])

  await row.setProps({ options: entries.slice(0, 2) })
  expect([reported(), isAll()]).toEqual([[1], false])
  row.unmount()
})
