import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { pressInBox, toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { callApi, requestCrmApi, requestErpApi, requestGroupOrderSystem, type CallResult } from '../request'
import { DictSelect, exportList, MoneyInput, StatusSwitch, useDictionary } from '.'

const saved: { name: string; file: Promise<Blob> }[] = []
const blobs = new Map<string, Blob>()

beforeEach(() => {
  saved.length = 0
  vi.spyOn(URL, 'createObjectURL').mockImplementation((blob) => {
    blobs.set(`blob:${blobs.size}`, blob as Blob)
    return `blob:${blobs.size - 1}`
  })
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push({ name: this.download, file: Promise.resolve(blobs.get(this.href)!) })
  })
})
afterEach(() => {
  vi.restoreAllMocks()
  document.body.innerHTML = ''
})

test('rows go into a spreadsheet under the titles of the list', async () => {
  const done = await exportList({
    kind: 'rows',
    fileName: '产品.xlsx',
    columns: [
      { title: '', field: 'tick' },
      { title: '产品', field: 'name' },
      { title: '状态', field: 'status' },
      { title: '操作', field: 'Operate' },
    ],
    cells: { status: ({ status }: { name: string | null; status: number }) => (status ? '下架' : '上架') },
    send: () =>
      Promise.resolve({
        ok: true,
        data: [
          { name: '圣经册', status: 0 },
          { name: null, status: 1 },
        ],
        msg: '',
      }),
  })
  expect([done, saved.map(({ name }) => name)]).toEqual([true, ['产品.xlsx']])
  const { read, utils } = await import('@e965/xlsx')
  const sheet = read(await (await saved[0]!.file).arrayBuffer()).Sheets.Sheet1!
  expect(utils.sheet_to_json(sheet, { header: 1 })).toEqual([
    ['产品', '状态'],
    ['圣经册', '上架'],
    ['', '下架'],
  ])
})

test.each([
  ['a file, by a wrapper that knows files', requestCrmApi, 'PK…', true],
  ['a file, by one that knows none', requestGroupOrderSystem, 'PK…', true],
  ['a refusal', requestCrmApi, '{"code":0,"msg":"没有可导出的数据"}', false],
  ['nothing', requestCrmApi, '', false],
])('an export answered with %s', async (_, wrapper, body, isFile) => {
  signIn(usePeers(() => new Response(body)).records)
  const send = () => callApi<Blob>(wrapper, { url: 'export', method: 'post', data: {}, responseType: 'blob' })
  expect(await exportList({ kind: 'file', fileName: '客资列表.xlsx', send })).toBe(isFile)
  expect(saved).toHaveLength(isFile ? 1 : 0)
  if (!isFile) expect(toasts()).toContain(body ? '没有可导出的数据' : '导出失败，请稍后重试')
})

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

test('staff delete their own entries in the list; one that was chosen goes from the field', async () => {
  signIn(usePeers().records)
  const studios = useDictionary({
    load: () => callApi(requestErpApi, { url: 'product/dict/getData', method: 'post', getData: { dictType: 23 } }),
    remove: (id) => callApi(requestErpApi, { url: `product/dict/del/${id}`, method: 'delete' }),
  })
  await vi.waitFor(() => expect(studios.entries.length).toBeGreaterThan(2))
  const [shared, own] = studios.entries
  const field = mount(DictSelect, { props: { modelValue: own!.id, dictionary: studios }, attachTo: document.body })
  await field.get('.el-select__wrapper').trigger('click')
  const mark = (name: string) => document.querySelector<HTMLElement>(`[aria-label="删除${name}"]`)
  expect(mark(shared!.value)).toBeNull()
  mark(own!.value)!.click()
  await pressInBox('确定')
  await vi.waitFor(() => expect(field.emitted('update:modelValue')).toEqual([['']]))
  expect(studios.entries).not.toContainEqual(own)
  field.unmount()
})

test('an amount is cut while it is typed', async () => {
  const field = mount(MoneyInput, { props: { modelValue: 12.5 as string | number } })
  await field.get('input').setValue('12.567')
  await field.setProps({ modelValue: '7.' })
  await field.get('input').trigger('blur')
  expect(field.emitted('update:modelValue')).toEqual([['12.56'], ['7']])
})
