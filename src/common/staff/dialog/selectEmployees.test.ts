import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { SelectEmployees } from '..'
import { useSelectEmployees } from './useSelectEmployees'

test('staff are found by department and name, and the newest search counts', async () => {
  openStudio()
  const { searchText, departmentPath, staff, departments } = useSelectEmployees()
  await vi.waitFor(() =>
    expect(departments.value.map(({ label }) => label).slice(0, 2)).toEqual(['所有部门', '门市部']),
  )
  await vi.waitFor(() => expect(staff.rows).not.toHaveLength(0))
  departmentPath.value = [12]
  searchText.value = '唐'
  const slow = staff.reload()
  searchText.value = '13800000006'
  await Promise.all([staff.reload(), slow])
  expect(staff.rows.map(({ name }) => name)).toEqual(['何嘉树'])
})

test('the first person is the main one; only confirming changes the choice', async () => {
  const given = { ids: [4, 5], names: ['陈雨桐', '许佳宁'] }
  const { page: dialog } = await openScreen(SelectEmployees, { props: { given } })
  const people = () => [...document.querySelectorAll('ol li .name')].map(({ textContent }) => textContent)
  const press = async (found: () => Element | null | undefined, type = 'click') => {
    const element = await vi.waitFor(() => found() ?? Promise.reject(new Error('nothing to press')))
    element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true }))
    await flushPromises()
  }
  const withText = (selector: string, text: string) => () =>
    [...document.querySelectorAll(selector)].find(({ textContent }) => textContent?.trim() === text)
  const menu = (position: number, entry: string) =>
    press(() => document.querySelector(`ol li:nth-child(${position}) button`), 'contextmenu').then(() =>
      press(withText('.mx-context-menu-item', entry)),
    )

  await press(withText('.grid-row td', '许佳宁'), 'dblclick')
  expect(toasts()).toContain('该人员已存在')
  await press(withText('.grid-row td', '何嘉树'), 'dblclick')
  await menu(3, '设为主门市')
  expect(people()).toEqual(['何嘉树', '陈雨桐', '许佳宁'])

  expect(given.names).toEqual(['陈雨桐', '许佳宁'])

  await menu(1, '删除')
  await menu(1, '删除')
  await press(withText('.el-dialog__footer button', '确定'))
  const [[[main]]] = dialog.emitted('answer') as [[object[]]]
  expect(main).toMatchObject({ id: 5, name: '许佳宁', isMaster: '', departmentId: 1 })
})
