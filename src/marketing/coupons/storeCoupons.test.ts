import { expect, test } from 'vitest'
import { click, dialog, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import StoreCoupons from './StoreCoupons.vue'

test('a coupon that was switched off says so', async () => {
  const { records } = await openScreen(StoreCoupons)
  const { couponName } = records.collection('coupons').where({ storeId: 1, isGet: 1 })[0]!
  await click(rowOf(couponName).querySelector('.el-switch__core'))
  expect(rowOf(couponName).textContent).toContain('不可领取')
})

test('nobody gets a coupon that ends before it begins, nor is one stored that the service refuses', async () => {
  const { records, sent, answer } = await openScreen(StoreCoupons)
  await press('编辑', rowOf(records.collection('coupons').where({ storeId: 1 })[0]!.couponName))
  await type('使用结束时间', '2026-12-31')
  await type('使用开始时间', '2027-01-05')
  await press('保存')
  expect([toasts().at(-1), sent('coupon/create')]).toEqual(['使用结束时间不能早于开始时间', []])
  await type('使用开始时间', '2026-12-30')
  for (const code of [0, 10, 500]) {
    const end = answer('coupon/create', { code, msg: `优惠券已被删除${code}`, data: null })
    await press('保存')
    expect([toasts().at(-1), dialog() !== undefined]).toEqual([`优惠券已被删除${code}`, true])
    end()
  }
})

test.each([
  ['another kind', () => press('折扣'), { couponMoney: 5 }],
  ['another start', () => type('使用开始时间', '2026-11-01 00:00:00'), { useEndTime: '2026-10-15 23:59:59' }],
])(
  'of a coupon that two people change, %s is never mixed with the values of the old one',
  async (_, change, theirs) => {
    const { records } = await openScreen(StoreCoupons)
    const coupons = records.collection('coupons')
    const [coupon] = coupons.where({ storeId: 1, couponWay: 1 })
    coupons.patch(coupon!.id, { couponMoney: 8 })
    await press('编辑', rowOf(coupon!.couponName))
    await change()
    const stored = coupons.patch(coupon!.id, theirs)
    await press('保存')
    await pressInBox('保留同事的')
    expect(coupons.find(coupon!.id)).toEqual(stored)
  },
)
