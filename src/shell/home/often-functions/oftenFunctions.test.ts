import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import OftenFunctions from './OftenFunctions.vue'

enableAutoUnmount(afterEach)

test('functions are added and removed as the service allows', async () => {
  const { records } = usePeers()
  signIn(records)
  const page = mount(OftenFunctions)
  const own = () =>
    page
      .findAll('section')[0]!
      .findAll('li')
      .map((tile) => tile.text())
  const press = async (label: string) => {
    await page.get(`[aria-label=${label}]`).trigger('click')
    await flushPromises()
  }
  await flushPromises()
  expect(own()).toEqual(['录入客资', '新建订单'])

  await press('添加收款')
  expect(own()).toEqual(['收款', '录入客资', '新建订单'])
  await press('添加收款')
  expect(toasts().at(-1)).toBe('该功能已经添加过了')
  await press('移除收款')
  await press('移除新建订单')
  expect(toasts().at(-1)).toBe('默认功能不能移除')
  expect(own()).toEqual(['录入客资', '新建订单'])
})
