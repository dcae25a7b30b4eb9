import { expect, test } from 'vitest'
import { choose, click, field, opens, press, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { financeScreens } from '../routes'

const orders = 'finance/getDigestionOrders'
const cards = 'finance/getDigestionMembers'
const waiting = 'finance/getUnDigestionList'

test('the lists of orders and cards share search and page; neither stands under the other one’s heading', async () => {
  const { sent, hold, refuse, records, user, go, answer } = await openScreen(financeScreens, {
    route: '/consumedRevenue',
  })
  expect(sent(orders)).toEqual([{ pageNumber: 1, pageSize: 10, seryTypeIds: [], parentTypeCodes: [] }])
  await choose('套系标签', '销售套系')
  await press('查询')
  await click(document.querySelector('.btn-next'))
  const answerLate = hold(cards)
  await press('会员消化金额')
  expect(sent(cards)[0]).toMatchObject({ pageNumber: 2, sleeveLabelId: 1 })
  expect(() => rowOf('查看流水')).toThrow()
  await press('重置')
  expect(sent(cards).at(-1)).toEqual(sent(orders)[0])
  await answerLate()
  const [byCard] = records.collection('flows').where({ payMethod: '会员卡', storeId: user.storeId })
  const card = records.collection('memberCards').find(byCard!.memberId)!
  await press('查看流水', rowOf(card.cardNumber))
  const flows = await opens('查看流水')
  expect(sent('finance/getMemberFlows')).toEqual([{ customerId: card.customerId }])
  expect(flows.textContent).toContain('会员卡扣')
  await press('关闭')

  // some services name every field in all of their rows
  const whole = { cardNumber: '8801', customerId: 5, orderId: null }
  const stop = answer(cards, { code: 1, data: { title: null, pages: { content: [whole], totalElements: 1 } } })
  await press('查询')
  await press('查看流水', rowOf('8801'))
  await press('关闭')
  expect(sent('finance/getMemberFlows').at(-1)).toEqual({ customerId: 5 })
  stop()

  refuse(orders, '报表正在生成')
  await press('订单消化金额')
  expect(toasts()).toContain('报表正在生成')
  expect(() => rowOf(card.cardNumber)).toThrow()
  await press('会员消化金额')
  await go('/elsewhere')
  await go('/consumedRevenue')
  expect(sent(cards)).toHaveLength(5)
})

test('below the orders stands how many there are; a kind of date without a range leaves none out', async () => {
  await openScreen(financeScreens, { route: '/consumedRevenue' })
  const counts = () => /总订单\d+条，已消化订单\d+条/.exec(document.body.textContent)?.[0]
  const all = counts()
  expect(all).toBeDefined()
  await choose('时间类型', '拍摄完成时间')
  await press('查询')
  expect(counts()).toBe(all)
})

test('what waits is searched by a kind of date and of amount, which the fields beside them need', async () => {
  const { sent } = await openScreen(financeScreens, { route: '/prepaidRevenue' })
  expect([field('开始日期').disabled, field('最低金额').disabled]).toEqual([true, true])
  await choose('金额类型', '剩余金额')
  await type('最低金额', '500')
  await choose('预存类型', '充值')
  await press('查询')
  expect(sent(waiting).at(-1)).toEqual({
    pageNumber: 1,
    pageSize: 10,
    amountType: 3,
    minAmount: '500',
    surplusType: '充值',
  })
  expect(rowOf('充值')).toBeDefined()
  await choose('金额类型', '预存总金额')
  expect(field('最低金额').value).toBe('')
  await press('导出报表')
  expect(sent('finance/exportUnDigestions')).toEqual([sent(waiting).at(-1)])
})
