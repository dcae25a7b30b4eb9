import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, ref, type Component } from 'vue'
import { erpApi } from '@/common/apis'
import { pressInBox, settled } from '@test/page'
import { openStudio } from '@test/screen'
import { DictSelect, MoneyInput, OnOffSwitch, RemoveButton, RowInput, StatusSwitch, useDictionary } from '.'
import { guardPresses } from '../presses'
import type { CallResult } from '../request'

test('a switch follows the service, and the row that its cell shows', async () => {
  let answer: CallResult<unknown> = { ok: false, why: 'refused', msg: '不行' }
  const saves: number[] = []
  const save = (status: number) => {
    saves.push(status)
    return Promise.resolve(answer)
  }
  const props = { modelValue: 0, on: 0, off: 1, save, 'onUpdate:modelValue': () => {} }
  const field = mount(StatusSwitch as Component, { props, attachTo: document.body })
  const isOn = () => field.get('.el-switch').classes('is-checked')
  const turn = async () => {
    await field.get('.el-switch').trigger('click')
    await flushPromises()
  }
  await turn()
  expect([isOn(), saves, field.emitted('update:modelValue')]).toEqual([true, [1], undefined])
  answer = { ok: true, data: null, msg: '' }
  await turn()
  expect([isOn(), field.emitted('update:modelValue')]).toEqual([false, [[1]]])

  await field.setProps({ save: (status: number) => save(status) }) // another row, on as the first one was
  expect(isOn()).toBe(true)
  field.unmount()
})

test.each([
  ['a form that it saves', {}, 'submit', false],
  ['a form that only a button saves', {}, 'button', true],
  ['a search', { role: 'search' }, 'submit', true],
])('Enter at a switch in %s', async (_, form, type, turns) => {
  const turn = vi.fn()
  const content = () => h('form', form, [h(OnOffSwitch, { 'onUpdate:modelValue': turn }), h('button', { type })])
  const page = mount(content, { attachTo: document.body })
  await page.get('input').trigger('keydown', { key: 'Enter' })
  expect(turn.mock.calls.length > 0).toBe(turns)
  page.unmount()
})

test.each([
  ['a switch', StatusSwitch, 0, (field: VueWrapper) => field.get('.el-switch').trigger('click')],
  ['a field in a row', RowInput, '0', (field: VueWrapper) => field.get('input').setValue('1')],
])('%s whose answer was lost saves again, whatever a colleague has saved since', async (_, kind, was, change) => {
  const studio = openStudio({ keepsKeys: true })
  const factories = studio.records.collection('factories')
  const { id } = factories.all()[0]!
  const save = (value: unknown) => erpApi.post('factory/update', { id, factoryName: String(value) })
  await save(was)
  const props = { modelValue: was, on: 1, off: 0, save }
  const field = mount(kind as Component, { props, attachTo: document.body })
  studio.loseAnswer('factory/update', 2)
  await change(field)
  await settled()
  expect(factories.find(id)!.factoryName).toBe('1')
  factories.patch(id, { factoryName: '同事的' })
  await change(field)
  await settled()
  expect(factories.find(id)!.factoryName).toBe('1')
  field.unmount()
})

test('staff delete their own entries in the list; one that was chosen goes from the field', async () => {
  openStudio()
  const studios = useDictionary({
    load: () => erpApi.post('product/dict/getData', undefined, { getData: { dictType: 23 } }),
    remove: (id) => erpApi.del(`product/dict/del/${id}`),
  })
  await vi.waitFor(() => expect(studios.entries.length).toBeGreaterThan(2))
  const [shared, own] = studios.entries
  const field = mount(DictSelect, {
    props: { modelValue: String(own!.id), dictionary: studios },
    attachTo: document.body,
  })
  await field.get('.el-select__wrapper').trigger('click')
  const mark = (name: string) => document.querySelector<HTMLElement>(`[aria-label="删除${name}"]`)
  expect(mark(shared!.value)).toBeNull()
  mark(own!.value)!.click()
  await pressInBox('确定')
  await vi.waitFor(() => expect(field.emitted('update:modelValue')).toEqual([['']]))
  expect(studios.entries).not.toContainEqual(own)
  field.unmount()
})

test('an entry whose answer got lost is there, and is not added again', async () => {
  const { loseAnswer, sent } = openStudio()
  const studios = useDictionary({
    load: () => erpApi.post('product/dict/getData', undefined, { getData: { dictType: 23 } }),
    remove: (id) => erpApi.del(`product/dict/del/${id}`),
    add: {
      prompt: '影棚',
      invalid: '请输入名称',
      send: (value) => erpApi.post('product/dict/add', { dictType: 23, value }),
    },
  })
  await vi.waitFor(() => expect(studios.entries.length).toBeGreaterThan(2))
  loseAnswer('product/dict/add')
  const added = studios.add()
  await vi.waitFor(() => expect(document.querySelector('.el-message-box input')).not.toBeNull())
  const input = document.querySelector<HTMLInputElement>('.el-message-box input')!
  input.value = '星空棚'
  input.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await added
  expect([studios.entries.at(-1)?.value, sent('product/dict/add')]).toEqual([
    '星空棚',
    [{ dictType: 23, value: '星空棚' }],
  ])
})

test('an amount is cut while it is typed', async () => {
  const field = mount(MoneyInput, { props: { modelValue: 12.5 as string | number } })
  await field.get('input').setValue('12.567')
  await field.setProps({ modelValue: '7.' })
  await field.get('input').trigger('change')
  expect(field.emitted('update:modelValue')).toEqual([['12.56'], ['7']])
})

test('a double click takes one row away, and no key takes another', () => {
  guardPresses()
  const rows = ref(['一', '二', '三'])
  const take = (place: number) => () => rows.value.splice(place, 1)
  const form = mount(
    () => rows.value.map((row, place) => h(RemoveButton, { label: `删除${row}`, onClick: take(place) })),
    { attachTo: document.body },
  )
  const clickFirst = (detail: number) => {
    const button = form.get('button').element
    const event = { bubbles: true, cancelable: true, detail }
    if (button.dispatchEvent(new MouseEvent('mousedown', event))) button.focus()
    button.dispatchEvent(new MouseEvent('click', event))
  }
  for (const left of [['二', '三'], ['三']]) {
    clickFirst(1)
    clickFirst(2)
    expect(rows.value).toEqual(left)
    expect(document.activeElement).toBe(document.body) // where Enter presses nothing
  }
  expect(form.get('button').element.tabIndex).toBe(-1)
  form.unmount()
})
