import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import CheckboxRow from './CheckboxRow.vue'

test('a filter row asks for those who are ticked, also when all of them are; 全选 follows the boxes', async () => {
  const entries = ['直营店', '加盟店', '合作店'].map((name, index) => ({ id: index + 1, name }))
  const props = { name: '门店类型', options: entries.slice(0, 2) }
  const row = mount(CheckboxRow, { props, attachTo: document.body })
  const click = (box: number) => row.findAll('input')[box]!.trigger('click')
  const isAll = () => row.get('input').element.checked
  const reported = () => row.emitted('filter')?.at(-1)?.[0]

  expect(row.findAll('input').map(({ element }) => element.checked)).toEqual([false, false, false])
  await click(0)
  expect([reported(), isAll()]).toEqual([[1, 2], true])
  await click(0)
  expect([reported(), isAll()]).toEqual([[], false])
  await click(2)
  expect([reported(), isAll()]).toEqual([[2], false])
  await click(1)
  expect([reported(), isAll()]).toEqual([[2, 1], true])

  await row.setProps({ options: entries })
  expect(isAll()).toBe(false)
  await click(3)
  expect([reported(), isAll()]).toEqual([[2, 1, 3], true])

  await row.setProps({ options: entries.slice(0, 2) })
  expect([reported(), isAll()]).toEqual([[2, 1], true])
  row.unmount()
})
