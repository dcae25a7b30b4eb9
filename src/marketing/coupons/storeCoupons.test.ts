import { expect, test } from 'vitest'
import { click, rowOf } from '@test/page'
import { openScreen } from '@test/screen'
import StoreCoupons from './StoreCoupons.vue'

test('a coupon that was switched off says so', async () => {
  const { records } = await openScreen(StoreCoupons)
  const { couponName } = records.collection('coupons').where({ storeId: 1, isGet: 1 })[0]!
  await click(rowOf(couponName).querySelector('.el-switch__core'))
  expect(rowOf(couponName).textContent).toContain('不可领取')
})
