import { expect, test } from 'vitest'
import { click, dialog, field, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import GoodsOrders from './goods-orders/GoodsOrders.vue'
import GiftGoods from './rewards/GiftGoods.vue'
import { marketingScreens } from './routes'

// The service would do whatever is sent here, and its rows say how they stand. A colleague is always a little quicker.
const done = { code: 0, msg: '成功' }
const said = () => toasts().at(-1)
type Studio = ReturnType<typeof openStudio>

const signUpOf = ({ records }: Studio, shareTitle: string, fits: object) => {
  const [activity] = records.collection('activities').where({ storeId: 1, shareTitle })
  const signUp = records
    .collection('signUps')
    .where({ activityId: activity!.id, ...fits })
    .at(-1)!
  const query = `activityId=${activity!.id}&activityType=${activity!.activityType}&shareTitle=${shareTitle}`
  return { ...signUp, route: `/applyList?${query}` }
}
const invitation = '呼朋唤友：三人成团送相框'

const beginShipping = (change: object) => async (studio: Studio) => {
  await openScreen(GoodsOrders)
  await press('发货', rowOf('金可儿'))
  await type('快递公司：', '顺丰速运')
  const orders = studio.records.collection('goodsOrders')
  const order = orders.all().find(({ receiver_name }) => receiver_name === '金可儿')!
  return () => orders.patch(order.id, change)
}

/** What is done once, the words for who comes too late, and how both go about it. */
const table: [what: string, path: RegExp, why: string, begin: (studio: Studio) => Promise<() => void>][] = [
  [
    'a sign-up is audited',
    /auditStatus/,
    '该报名已审核为有效',
    async (studio) => {
      const { id, phone, route } = signUpOf(studio, invitation, { auditStatus: 0 })
      await openScreen(marketingScreens, { route })
      await press('审核', rowOf(phone))
      return () => studio.records.collection('signUps').patch(id, { auditStatus: 1 })
    },
  ],
  [
    'a sign-up is redeemed',
    /orderUpdate/,
    '该报名已经核销过了',
    async (studio) => {
      const { id, phone, route } = signUpOf(studio, invitation, { auditStatus: 1, salesStatus: 0 })
      await openScreen(marketingScreens, { route })
      await press('核销', rowOf(phone))
      return () => studio.records.collection('signUps').patch(id, { salesStatus: 1 })
    },
  ],
  [
    'what was bought is redeemed',
    /salesUpdate/,
    '该报名已经核销过了',
    async (studio) => {
      const { id, phone, route, salesNum } = signUpOf(studio, '周岁抓周体验日', { salesStatus: 0 })
      await openScreen(marketingScreens, { route })
      await press('核销', rowOf(phone))
      await type('核销码', salesNum)
      return () => studio.records.collection('signUps').patch(id, { salesStatus: 1 })
    },
  ],
  [
    'a gift is handed over',
    /activity\/exchange$/,
    '该好礼已兑换',
    async (studio) => {
      const claims = studio.records.collection('rewardClaims')
      const claim = claims.all().findLast(({ receiveTime }) => !receiveTime)!
      await openScreen(marketingScreens, { route: '/exchangeList' })
      await press('兑换', rowOf(studio.records.collection('signUps').find(claim.signUpId)!.phone))
      await type('输入兑换码', claim.code)
      return () => claims.patch(claim.id, { receiveTime: '2026-01-01 10:00:00', clerkId: 2 })
    },
  ],
  ['goods are shipped', /order\/deliver/, '该订单已发货', beginShipping({ shipping_status: 2 })],
  ['goods that are paid for are shipped', /order\/deliver/, '该订单已经退款', beginShipping({ order_status: 5 })],
]

test.each(table)('%s once, however often who comes too late tries', async (_what, path, why, begin) => {
  const studio = openStudio({ beyond: ['app/activityinfo/list list(list(*))'] })
  studio.answer(path, { ...done, code: path.source === 'salesUpdate' ? 1 : 0 })
  const beQuicker = await begin(studio)
  beQuicker()
  await press('确定')
  expect(toasts().at(-1)).toContain('刚刚有了变动')
  await press('确定')
  expect([toasts().at(-1), studio.sent(path)]).toEqual([expect.stringContaining(why), []])
})

test('a good that customers have earned goes after a question, and never counts fewer than were handed over', async () => {
  const studio = openStudio()
  for (const path of ['deleteProduct', 'addProduct']) studio.answer(path, done)
  await openScreen(GiftGoods)
  await press('删除', rowOf('亲子帆布袋'))
  await expect.poll(() => document.body.textContent).toMatch(/还有 \d+ 位顾客没有领取“亲子帆布袋”/)
  await pressInBox('取消')
  await press('编辑', rowOf('气球礼包'))
  await type('商品数量：', '3', dialog())
  await press('立即创建')
  expect([toasts().at(-1), studio.sent(/(delete|add)Product/)]).toEqual([expect.stringContaining('数量不能更少'), []])
  await press('取消', dialog())
  await pressInBox('确定')

  // where more went out than were put up, the rest can be changed all the same
  const goods = studio.records.collection('rewardGoods')
  goods.patch(goods.where({ name: '气球礼包' })[0]!.id, { productCount: 1 })
  await press('查询')
  await press('编辑', rowOf('气球礼包'))
  await type('商品名称：', '气球大礼包', dialog())
  await press('立即创建')
  expect(studio.sent('addProduct')).toMatchObject([{ name: '气球大礼包' }])
})

test('an activity that a colleague has brought back isn’t deleted for good, and holds the others up only once', async () => {
  const { records, answer, sent } = await openScreen(marketingScreens, { route: '/recycle' })
  const activities = records.collection('activities')
  const idOf = (shareTitle: string) => activities.where({ shareTitle })[0]!.id
  answer(/trash.(delete|recoverMore)/, done)
  await tick('双十一预热', '测试活动')
  await press('删除', rowOf('双十一预热'))
  activities.patch(idOf('双十一预热'), { deletedAt: '' })
  await pressInBox('确定')
  expect([said(), sent(/trash.delete/)]).toEqual([expect.stringContaining('记录刚刚有了变动'), []])
  await click(document.querySelector('button.entry_form'))
  expect(sent(/recoverMore/)).toEqual([{ ids: [idOf('测试活动')] }])
})

test('whoever has signed up meanwhile pays what was asked', async () => {
  const { records, answer, sent } = await openScreen(marketingScreens, { route: '/activityList' })
  const [paid] = records.collection('activities').where({ storeId: 1, activityType: 21, deletedAt: '' })
  const signUps = records.collection('signUps')
  const own = signUps.where({ activityId: paid!.id })
  for (const { id } of own) signUps.remove(id)
  answer(/saveActivity/, done)
  await press('编辑', rowOf(paid!.shareTitle))
  await expect.poll(() => field('分享标题').value).toBe(paid!.shareTitle)
  const fee = field('报名费用').value
  await type('报名费用', '99')
  await type('分享标题', '抢体验名额')
  signUps.insert(own[0]!)
  await press('立即保存')
  expect([said(), sent(/saveActivity/)]).toEqual([expect.stringContaining('刚刚有人报名'), []])
  await press('立即保存')
  expect(sent(/saveActivity/)).toMatchObject([{ payPrice: fee, shareTitle: '抢体验名额' }])
})
