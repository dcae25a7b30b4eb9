import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { pressInBox, toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { beforeEach, expect, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import type { CallResult } from '@/core/request'
import { ShareWithStores, type StoreShare } from '.'

interface Item {
  name: string
}

beforeEach(() => {
  signIn(usePeers().records)
})

/** The dialog in a page of its own; `sent` tells with which stores the share was sent. */
function open(kind: 'goods' | 'settings', answer: StoreShare[] = []) {
  const sent: number[][] = []
  const state = reactive({ visible: true, items: [{ name: '小月亮' }, { name: '抓周礼' }] as Item[] })
  const page = mount(
    () =>
      h(
        ShareWithStores<Item>,
        {
          title: '共享',
          kind,
          modelValue: state.visible,
          'onUpdate:modelValue': (visible: boolean) => (state.visible = visible),
          items: state.items,
          'onUpdate:items': (items: Item[]) => (state.items = items),
          share(stores: number[]) {
            sent.push(stores)
            return Promise.resolve<CallResult<StoreShare[]>>({ ok: true, data: answer, msg: '共享成功' })
          },
        },
        { default: ({ item }: { item: Item }) => item.name },
      ),
    { attachTo: document.body },
  )
  return { page, sent, state }
}

const choose = (page: VueWrapper, ...stores: number[]) =>
  page.findComponent({ name: 'ElSelect' }).vm.$emit('update:modelValue', stores)
const press = async (selector: string) => {
  document.querySelector<HTMLElement>(selector)!.click()
  await flushPromises()
}
const confirm = () => press('.el-dialog__footer .el-button--primary')
const text = () => document.body.textContent!.replace(/\s+/g, '')

test('goods: the question comes before the check; the result of every store ends the share', async () => {
  const { page, sent, state } = open('goods', [
    { storeName: '城西店', successNum: 1, errorList: ['门店已存在该套系：小月亮'] },
  ])
  await flushPromises()
  const options = page.findAllComponents({ name: 'ElOption' }).map((option) => option.props())
  expect(options).toMatchObject([
    { label: '晨光儿童摄影湖滨店', disabled: true },
    { label: '晨光婚纱摄影城西店', disabled: false },
  ])

  await confirm()
  await pressInBox('确定')
  expect(toasts().at(-1)).toBe('请选择要共享门店')

  choose(page, 2)
  await confirm()
  await pressInBox('确定')
  await vi.waitFor(() => expect(text()).toContain('城西店成功数量：1失败数量：1失败原因：门店已存在该套系：小月亮；'))
  expect(sent).toEqual([[2]])
  expect(state).toMatchObject({ visible: true, items: [{}, {}] })
  await press('[aria-label*="共享信息提示"] .el-dialog__headerbtn')
  expect(state).toMatchObject({ visible: false, items: [] })
  page.unmount()
})

test('settings: stores are needed before the question, and a share without results ends too', async () => {
  const { page, sent, state } = open('settings')
  await flushPromises()
  await confirm()
  await vi.waitFor(() => expect(toasts().at(-1)).toBe('请选择共享门店'))
  choose(page, 2)
  await confirm()
  await confirm()
  await pressInBox('确定')
  await vi.waitFor(() => expect(text()).toContain('共享信息提示'))
  expect(sent).toEqual([[2]])
  expect(state.items).toHaveLength(2)
  page.unmount()
})

test('without its last row the dialog closes', async () => {
  const { page, state } = open('goods')
  await flushPromises()
  await press('[aria-label="移除"]')
  expect(state).toMatchObject({ visible: true, items: [{ name: '抓周礼' }] })
  await press('[aria-label="移除"]')
  expect(state.visible).toBe(false)
  page.unmount()
})
