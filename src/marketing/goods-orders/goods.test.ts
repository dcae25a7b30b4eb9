import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  dialog,
  formErrors,
  opens,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import StoreCoupons from '../coupons/StoreCoupons.vue'
import RedPackets from '../red-packets/RedPackets.vue'
import GiftGoods from '../rewards/GiftGoods.vue'
import GoodsOrders from './GoodsOrders.vue'

test('an order is made, then shipped; the next one begins with an empty form', async () => {
  const { sent, answer } = await openScreen(GoodsOrders)
  await press('已制作', rowOf('姚思琪'))
  await press('发货', rowOf('姚思琪'))
  await type('快递公司：', '顺丰速运')
  for (const code of [0, 10, 500]) {
    const allow = answer('order/deliver', { code, msg: '快递单号不正确' })
    await press('确定')
    expect(dialog(), `refused with ${code}`).toBeTruthy()
    allow()
  }
  await type('快递单号：', 'SF1')
  await press('确定')
  expect(sent('order/deliver').at(-1)).toMatchObject({ courierCompany: '顺丰速运', courierNo: 'SF1' })
  expect(cellsOf('姚思琪')).toMatchObject({ 发货状态: '已发货', 优惠: '40.00' })
  await press('发货', rowOf('金可儿'))
  expect(dialog()!.querySelector('input')!.value).toBe('')
})

test('refunded goods aren’t offered for shipping, and unpaid ones go out only after a question', async () => {
  const { records, sent } = openStudio()
  const orders = records.collection('goodsOrders')
  for (const { id } of orders.all()) orders.patch(id, { shipping_status: 1 })
  await openScreen(GoodsOrders)
  expect(rowOf('卢欣然').textContent).not.toContain('发货')
  await press('发货', rowOf('傅诗雅'))
  expect(document.body.textContent).toContain('傅诗雅的亚克力摆台未付款。仍要发货吗？')
  await pressInBox('取消')
  expect(dialog()).toBeUndefined()
  await press('发货', rowOf('傅诗雅'))
  await pressInBox('确定')
  await press('确定')
  expect(sent('order/deliver')).toHaveLength(1)
})

test('commissions add up; an activity without any is no error', async () => {
  const { records, go } = await openScreen(RedPackets, { route: '/divideMoney' })
  const paid = records
    .collection('signUps')
    .all()
    .find(({ redPacket }) => redPacket)!
  await go(`/divideMoney?activityId=${paid.activityId}`)
  const money = records
    .collection('signUps')
    .where({ activityId: paid.activityId })
    .reduce((sum, { redPacket }) => sum + (redPacket?.money ?? 0), 0)
  expect(document.body.textContent).toContain(`佣金总金额 ${money}.00`)
  const other = records.collection('activities').where({ storeId: 1, activityType: 12 })[0]!
  await go(`/divideMoney?activityId=${other.id}`)
  expect(toasts()).toEqual([])
  expect(document.body.textContent).toContain('这个活动还没有佣金')
})

test('a new good joins the list once', async () => {
  const { records } = await openScreen(GiftGoods)
  await press('新增商品')
  await type('商品名称：', '小书包', dialog())
  await chooseFiles('商品图片', new File(['picture'], 'bag.png', { type: 'image/png' }))
  await type('商品数量：', '30', dialog())
  await press('立即创建')
  expect(cellsOf('小书包')).toMatchObject({ 商品数量: '30', 剩余数量: '30' })
  expect(records.collection('rewardGoods').where({ name: '小书包' })).toHaveLength(1)
})

test('a good that is promised to somebody stays', async () => {
  await openScreen(GiftGoods)
  await press('删除', rowOf('亲子帆布袋'))
  await pressInBox('确定')
  expect(rowOf('亲子帆布袋')).toBeTruthy()
  expect(toasts()).not.toContain('删除成功!')
  await press('查看领取详情', rowOf('气球礼包'))
  expect((await opens('领取详情')).textContent).toContain('操作人')
})

test('a changed name takes back no goods that a colleague has put up meanwhile', async () => {
  const { records, sent } = await openScreen(GiftGoods)
  await press('编辑', rowOf('气球礼包'))
  const [good] = records.collection('rewardGoods').where({ storeId: 1, name: '气球礼包' })
  records.collection('rewardGoods').patch(good!.id, { productCount: 777 })
  await type('商品名称：', '大气球礼包', dialog())
  await press('立即创建')
  expect(sent('addProduct').at(-1)).toMatchObject({ name: '大气球礼包', productCount: 777 })
})

test('a discount lies between 0 and 10', async () => {
  const { sent } = await openScreen(StoreCoupons)
  await press('编辑', rowOf('周岁套系九折'))
  await type('可用:', '10')
  await press('保存')
  expect(toasts().at(-1)).toContain('折扣比例在0到10')
  await type('可用:', '8.5')
  await press('保存')
  expect(sent('coupon/create').at(-1)).toMatchObject({ couponMoney: 8.5, couponId: expect.any(Number) })
  expect(cellsOf('周岁套系九折')).toMatchObject({ 优惠金额: '8.5折，满2000可用' })
  await choose('是否可领取：', '否')
  await press('查询')
  expect(() => rowOf('周岁套系九折')).toThrow()
  expect(formErrors()).toEqual([])
})

test('a coupon that a colleague has deleted can’t be edited; what they changed of another stays', async () => {
  const { records, sent } = await openScreen(StoreCoupons)
  const coupons = records.collection('coupons')
  const [gone, kept] = coupons.where({ storeId: 1 })
  coupons.remove(gone!.id)
  await press('编辑', rowOf(gone!.couponName))
  expect([toasts().at(-1), dialog()]).toEqual(['该内容不存在或已删除', undefined])
  await press('编辑', rowOf(kept!.couponName))
  coupons.patch(kept!.id, { isGet: 0 })
  await type('优惠券名称', '新春券', dialog())
  await press('保存')
  expect(toasts().at(-1)).toContain('同事刚修改了是否可以领取，已为您保留')
  expect(sent('coupon/create').at(-1)).toMatchObject({ couponName: '新春券', isGet: 0 })
})
