import { flushPromises, mount, type DOMWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { hasAllFiles } from '@/core/blocks'
import { settled, toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { CaseModulePicker, StaffField, StaffPicker, useJoinedStaff, type PickedPerson } from '..'
import { useStaffPicker } from './useStaffPicker'

const photography = 12 // a department with three photographers and sub-departments
const person = (clerkId: number, name: string): PickedPerson => ({ clerkId, name })
const he = { id: 6, name: '何嘉树', type: 2, phone: '13800000006', storeId: 1 }
const chen = { id: 4, name: '陈雨桐', type: 2, phone: '13800000004', storeId: 1 }
const photographers = ['何嘉树', '唐一鸣', '罗子轩']

beforeEach(() => void openStudio())

type Picker = ReturnType<typeof useStaffPicker>
const scope = effectScope()
const open = (chosen: PickedPerson[] = [], single = false) => {
  const choice = reactive({ chosen, single })
  return Object.assign(
    scope.run(() => useStaffPicker(choice))!,
    { choice },
  )
}
const names = ({ picked }: Picker) => picked.value.map(({ name }) => name)

test.each<[string, PickedPerson[], (picker: Picker) => unknown, string[]]>([
  [
    'a person is listed once',
    [person(4, '陈雨桐')],
    (picker) => [he, chen, he].forEach(picker.pick),
    ['陈雨桐', '何嘉树'],
  ],
  ['a department is no person', [], (picker) => picker.pick({ ...he, type: 1 }), []],
  [
    'a department adds its own staff, after those listed',
    [person(7, '唐一鸣')],
    (picker) => picker.tickDepartment(photography, true),
    ['唐一鸣', '何嘉树', '罗子轩'],
  ],
  [
    'unticking removes its staff however they came',
    [person(6, '何嘉树'), person(4, '陈雨桐')],
    (picker) => picker.tickDepartment(photography, false),
    ['陈雨桐'],
  ],
  [
    'the last state of a box counts, not the last reply',
    [],
    (picker) => Promise.all([true, false, true].map((ticked) => picker.tickDepartment(photography, ticked))),
    photographers,
  ],
  [
    'a reply after the choice was given away changes nothing',
    [],
    (picker) => {
      const running = picker.tickDepartment(photography, true)
      picker.take()
      return running
    },
    [],
  ],
  [
    'who was chosen is still chosen at the next opening',
    [person(4, '陈雨桐')],
    (picker) => {
      picker.take()
      return nextTick()
    },
    ['陈雨桐'],
  ],
  [
    'cancelling brings the last choice back',
    [person(4, '陈雨桐')],
    (picker) => {
      picker.clear()
      picker.pick(he)
      picker.discard()
    },
    ['陈雨桐'],
  ],
])('%s', async (_, checked, act, expected) => {
  const picker = open(checked)
  await act(picker)
  expect(names(picker)).toEqual(expected)
})

test('a single choice replaces the person and takes no department', async () => {
  const picker = open([person(4, '陈雨桐')], true)
  picker.pick(he)
  expect(names(picker)).toEqual(['何嘉树'])
  await picker.tickDepartment(photography, true)
  expect(picker.tickedDepartments.size).toBe(0)
  expect(names(picker)).toEqual(['何嘉树'])
  expect(toasts()).toContain('此项人员应为单选,选择部门失败')
})

test('walking the tree and searching lead to the same list', async () => {
  const picker = mount(StaffPicker, { props: { marksMain: true }, attachTo: document.body })
  const row = (name: string) =>
    vi.waitFor(() => {
      const found = picker.findAll('.el-tree-node__content').find((node) => node.text().startsWith(name))
      if (!found) throw new Error(`no row ${name}`)
      return found
    })
  await (await row('晨光儿童摄影湖滨店')).trigger('click')
  await (await row('摄影部')).trigger('click')
  const clerk = await row('唐一鸣')
  clerk.element.parentElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await (await row('摄影部')).get('input').trigger('click')
  await vi.waitFor(() => expect(picker.text()).toContain('已选：3'))
  expect(picker.findAll('.list li').map((item) => item.text())).toEqual([
    '唐一鸣(主门市)13800000007',
    '何嘉树',
    '罗子轩',
  ])

  await picker.get('input').setValue('  ')
  expect(picker.find('.result').exists()).toBe(false)
  await picker.get('input').setValue('范冰洁')
  const found = await vi.waitFor(() => picker.get('.result'))
  expect(found.text()).toBe('晨光婚纱摄影城西店 范冰洁')
  await found.trigger('click')
  await picker.get('[aria-label="移除唐一鸣(主门市)"]').trigger('click')
  await picker.findAll('button').at(-1)!.trigger('click')
  const [chosen] = picker.emitted('confirm')![0] as [PickedPerson[]]
  expect(chosen.map(({ clerkId }) => clerkId)).toEqual([6, 8, 24])
  expect(picker.text()).toContain('请在左侧选择人员')
  picker.unmount()
})

test('a store or department with nobody in it is read once, and its box stays ticked', async () => {
  const { answer, sent } = openStudio()
  for (const by of ['ByStoreId', 'ByDeptId']) answer(`getOrganization${by}`, { code: 1, msg: '', data: null })
  const tree = mount(StaffPicker, { attachTo: document.body })
  const store = await vi.waitFor(() => tree.get('.el-tree-node__content'))
  for (const _ of [1, 2]) {
    await store.trigger('click')
    await settled()
  }
  expect(sent('getOrganizationByStoreId')).toHaveLength(1)
  tree.unmount()

  const picker = open([person(4, '陈雨桐')])
  await picker.tickDepartment(photography, true)
  expect([names(picker), picker.tickedDepartments.has(photography)]).toEqual([['陈雨桐'], true])
})

test('somebody known by an id alone has a name in the picker, too', async () => {
  const field = mount(StaffField, { props: { modelValue: [person(4, '')] }, attachTo: document.body })
  await vi.waitFor(() => expect(field.get('input').element.value).toBe('陈雨桐'))
  await field.get('input').trigger('click')
  expect(field.getComponent(StaffPicker).get('.list .name').text()).toBe('陈雨桐')
  field.unmount()
})

test('who is listed is chosen for the button pressed next; 取消 and Esc give the change up', async () => {
  const field = mount(StaffField, { props: { modelValue: [person(4, '陈雨桐')] }, attachTo: document.body })
  const save = document.body.appendChild(document.createElement('button'))
  const saved: unknown[] = []
  save.addEventListener('click', () => saved.push(field.emitted('update:modelValue')?.at(-1)))
  const open = () => field.get('input').trigger('click')
  const press = (selector: string) => field.getComponent(StaffPicker).get(selector).trigger('click')
  async function removeAnd(leave: () => unknown) {
    await open()
    await press('[aria-label=移除陈雨桐]')
    await flushPromises()
    expect(document.activeElement).toBe(field.getComponent(StaffPicker).get('input').element) // Enter confirms
    await leave()
    await flushPromises()
  }
  await removeAnd(() => press('.buttons .el-button'))
  await removeAnd(() => field.getComponent(StaffPicker).trigger('keydown', { key: 'Escape' }))
  save.click()
  await open()
  save.click()
  await flushPromises()
  await removeAnd(() => save.click())
  expect(saved).toEqual([undefined, undefined, [[]]])
  save.remove()
  field.unmount()
})

test('keys open and leave the picker, and neither save nor close the dialog around it', async () => {
  const field = mount(StaffField, { attachTo: document.body })
  const outside = vi.fn()
  document.addEventListener('keydown', outside)
  const press = async (element: Element, key: string) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    element.dispatchEvent(event)
    await flushPromises()
    return event
  }
  const input = field.get('input').element
  expect((await press(input, 'Enter')).defaultPrevented).toBe(true)
  const popover = field.getComponent({ name: 'ElPopover' })
  expect(popover.props('visible')).toBe(true)
  const search = field.getComponent(StaffPicker).get('input').element
  await vi.waitFor(() => field.getComponent(StaffPicker).get('[role=treeitem]'))
  await press(search, 'ArrowDown')
  expect(document.activeElement!.getAttribute('role')).toBe('treeitem')
  outside.mockClear()
  await press(search, 'Escape')
  expect(popover.props('visible')).toBe(false)
  expect(outside).not.toHaveBeenCalled()
  await press(input, 'Escape')
  expect(outside).toHaveBeenCalledOnce()
  document.removeEventListener('keydown', outside)
  field.unmount()
})

type Input = Omit<DOMWrapper<HTMLInputElement>, 'exists'>
test.each<[string, (field: Input, search: () => Input) => unknown]>([
  [
    'a second time',
    async (field, search) => {
      await search().setValue('何嘉树')
      await vi.waitFor(() => document.querySelector<HTMLElement>('.result')!.click())
      document.body.click()
      for (const name of ['唐一鸣', '何嘉树']) {
        await field.trigger('click')
        await search().setValue(name)
        document.body.click()
        await flushPromises()
      }
    },
  ],
  [
    'before Tab',
    async (_, search) => {
      await search().setValue('何嘉')
      await search().trigger('keydown', { key: 'Tab' })
    },
  ],
  [
    'into the field itself',
    async (field, search) => {
      await search().trigger('keydown', { key: 'Escape' })
      await field.setValue('何')
      await flushPromises()
      expect([document.activeElement, search().element.value]).toEqual([search().element, '何'])
      await search().setValue('何嘉树')
      document.body.click()
    },
  ],
])('whoever is typed %s is chosen', async (_, type) => {
  const field = mount(StaffField, {
    props: { single: true, 'onUpdate:modelValue': (modelValue) => void field.setProps({ modelValue }) },
    attachTo: document.body,
  })
  const input = field.get('input')
  await input.trigger('click')
  await type(input, () => field.getComponent(StaffPicker).get('input'))
  await flushPromises()
  expect(field.getComponent({ name: 'ElPopover' }).props('visible')).toBe(false)
  expect(field.props('modelValue')!.map(({ name }) => name)).toEqual(['何嘉树'])
  field.unmount()
})

test('Enter twice chooses who is found and goes on, however late the answer; Esc gives that up', async () => {
  const { hold } = openStudio()
  const field = mount(StaffField, { attachTo: document.body })
  const search = () => field.getComponent(StaffPicker).get('input')
  async function typeAnd(...keys: string[]) {
    await field.get('input').trigger('click')
    const release = hold('getOrganizationByKeyword')
    await search().setValue('何嘉树')
    for (const key of keys) await search().trigger('keydown', { key })
    await release()
    await flushPromises()
    return field.emitted('update:modelValue')?.length
  }
  expect(await typeAnd('Enter', 'Escape')).toBeUndefined()
  expect(field.getComponent(StaffPicker).text()).toContain('已选：0')
  expect(await typeAnd('Enter', 'Enter')).toBe(1)
  expect(field.getComponent({ name: 'ElPopover' }).props('visible')).toBe(false)
  field.unmount()
})

test('whoever saves while somebody is looked for waits for them; the name of nobody holds the save', async () => {
  const { hold } = openStudio()
  const form = document.body.appendChild(document.createElement('form'))
  const field = mount(StaffField, { attachTo: form })
  const added = vi.fn((event: Event) => event.preventDefault())
  form.addEventListener('submit', added)
  const whole = { $el: form }
  async function typeAndSave(text: string, ...keys: string[]) {
    await field.get('input').trigger('click')
    const release = hold('getOrganizationByKeyword')
    await field.getComponent(StaffPicker).get('input').setValue(text)
    for (const key of keys) await field.getComponent(StaffPicker).get('input').trigger('keydown', { key })
    document.body.click()
    const saved = hasAllFiles(() => whole)
    form.requestSubmit()
    expect(added).not.toHaveBeenCalled()
    await release()
    const ids = (field.emitted('update:modelValue')?.at(-1) as [PickedPerson[]] | undefined)?.[0]
    return [await saved, ids?.map(({ name }) => name)]
  }
  expect(await typeAndSave('何嘉')).toEqual([true, ['何嘉树']])
  await vi.waitFor(() => expect(added).toHaveBeenCalledOnce())
  added.mockClear()
  const { element: input } = field.get('input')
  const shown = () => [input.value, input.getAttribute('aria-invalid')]
  const escape = () =>
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape', bubbles: true }))
  for (const giveUp of [() => form.dispatchEvent(new Event('reset')), escape]) {
    expect(await typeAndSave('查无此人', 'Enter')).toEqual([false, ['何嘉树']])
    expect([toasts().at(-1), ...shown()]).toEqual(['没有找到“查无此人”，请重新选择', '查无此人', 'true'])
    giveUp()
    await flushPromises()
    expect([...shown(), await hasAllFiles(() => whole)]).toEqual(['何嘉树', 'false', true])
  }
  const [, names] = await typeAndSave('0', 'Enter') // the first of many
  expect(names).toHaveLength(2)
  field.unmount()
  form.remove()
})

test('a search that failed finds nobody missing, and the next save tries it again', async () => {
  const allow = openStudio().refuse('getOrganizationByKeyword', '服务繁忙')
  const form = document.body.appendChild(document.createElement('form'))
  const field = mount(StaffField, { attachTo: form })
  await field.get('input').trigger('click')
  await field.getComponent(StaffPicker).get('input').setValue('何嘉树')
  document.body.click()
  const whole = { $el: form }
  expect([await hasAllFiles(() => whole), toasts().at(-1)]).toEqual([false, '服务繁忙'])
  expect(field.getComponent(StaffPicker).text()).toContain('查找失败')
  allow()
  expect([await hasAllFiles(() => whole), field.emitted('update:modelValue')]).toMatchObject([
    true,
    [[[{ clerkId: 6 }]]],
  ])
  field.unmount()
  form.remove()
})

test('a form that begins anew names nobody, whoever the last one named', () => {
  const form = reactive({ id: '' as number | '', names: '' })
  const staff = useJoinedStaff(
    () => form,
    (kept) => Object.assign(form, kept),
  )
  staff.value = [person(4, '陈雨桐'), person(6, '何嘉树')]
  expect(form).toEqual({ id: 6, names: '陈雨桐,何嘉树' })
  Object.assign(form, { id: '', names: '' })
  expect(staff.value).toEqual([])
})

test('modules are chosen where the tree ends', async () => {
  const modules = [
    { moduleId: 1, moduleName: '客照', secModuleMapList: [{ moduleId: 2, moduleName: '百天照', lastModule: 1 }] },
  ]
  const picker = mount(CaseModulePicker, { props: { modules }, attachTo: document.body })
  for (const name of ['客照', '百天照', '百天照']) {
    const rows = picker.findAll('.el-tree-node__content')
    await rows.find((row) => row.text() === name)!.trigger('click')
  }
  await picker.get('.buttons .el-button--primary').trigger('click')
  expect(picker.emitted('confirm')).toEqual([[[modules[0]!.secModuleMapList[0]]]])
  expect(picker.text()).toContain('已选：1')
  picker.unmount()
})
