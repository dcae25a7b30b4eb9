import { enableAutoUnmount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { press, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import OftenFunctions from './OftenFunctions.vue'

enableAutoUnmount(afterEach)

test('functions are added and removed as the service allows', async () => {
  const { page } = await openScreen(OftenFunctions)
  const own = () =>
    page
      .findAll('section')[0]!
      .findAll('li')
      .map((tile) => tile.text())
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
