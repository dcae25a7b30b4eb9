import { expect, test } from 'vitest'
import { serviceKinds } from '../facts/orders'
import { blankStages, type Order } from '../peers/common/orders/records'
import { demoAccounts } from '../peers/common/organisation/records'
import { balanceOf, cardBalance } from '../peers/common/payments/balances'
import type { MemberCard } from '../peers/common/payments/records'
import { colleague } from '../peers/customers/demoPeople'
import type { Studio } from '../peers/kernel/records'
import { addFlow } from '../peers/payments/addFlow'
import { demoPrinters } from '../peers/print-service/records'
import { openClient } from './harness'
import { userOf } from './user'

/**
 * The reception of the second store, which asks for codes and has printers, with the order of its customer who has two
 * cards on the cashier's page.
 */
async function openDesk(prepare?: (studio: Studio, order: Readonly<Order>, card: Readonly<MemberCard>) => void) {
  const customersOf = ({ collection }: Studio) => {
    const card = collection('memberCards').where({ storeId: 2 })[1]!
    return { card, order: collection('orders').where({ customerId: card.customerId })[0]! }
  }
  const client = await openClient({
    as: '前台',
    route: '#/theGuestPayment',
    prepare(studio) {
      const clerks = studio.collection('clerks')
      const { account } = demoAccounts.find(({ role }) => role === '前台')!
      clerks.patch(clerks.where({ account })[0]!.id, { account: '13800000099' })
      clerks.patch(colleague(studio, 2, '前台').clerkId, { account })
      const printers = { printerA4: demoPrinters.a4, printerTriplicate: demoPrinters.voucher }
      studio.collection('storeSettings').patch(2, printers)
      const { card, order } = customersOf(studio)
      prepare?.(studio, order, card)
    },
  })
  const { page, records } = client
  const user = await userOf(page)
  const { card, order } = customersOf(records)
  const search = user.field('关键字')
  await search.fill(order.orderNum)
  await search.press('Enter')
  await expect.poll(async () => new Set(await user.column('订单号'))).toEqual(new Set([order.orderNum]))

  async function takeCard(label = '支付方式') {
    await user.choose(label, '会员卡')
    await user.rowOf(card.cardNumber).click()
    await user.press('确定', user.dialog('选择会员卡'))
    await user.press('获取验证码')
    await user.sees('验证码已发送')
    await user.type('短信验证码', records.collection('textCodes').all().at(-1)!.code)
    await user.press('确定', user.dialog('会员卡消费短信验证'))
    await page.getByText(`卡号 ${card.cardNumber}`).waitFor()
  }
  return { ...client, ...user, card, order, takeCard, balance: () => balanceOf(records, order.id, 1) }
}

test('a deposit by the second of two cards is booked once on a double click, and its voucher printed', async () => {
  const desk = await openDesk()
  const { page, records, card, order, takeCard, balance, choose, press, sees, tick, dialog } = desk
  const { arrears } = balance().total
  await press('前期收款', desk.rowOf(order.orderNum))
  await choose('收款类别', '订单定金')
  const amount = desk.field('收款金额')
  await amount.click()
  await press('确认收款') // without a method
  await amount.click() // whoever comes back from a button replaces what was proposed, too
  await page.keyboard.type('321')
  await takeCard()
  await page.getByRole('button', { name: '确认收款' }).dblclick()
  await sees('收款成功')

  await tick('321.00')
  await press('打印凭证')
  await press('确认打印')
  await expect
    .poll(() => JSON.stringify(records.collection('printJobs').all()), { timeout: 20_000 })
    .toContain(card.cardNumber)
  expect(cardBalance(records, card.id).consumpAmount).toBe(321)

  // the voucher, then the payment
  const closeTopmost = async () => {
    await dialog()
      .locator('.el-dialog__headerbtn')
      .click({ timeout: 2000 })
      .catch(() => 'it was fading out')
    return dialog().count()
  }
  await expect.poll(closeTopmost, { timeout: 20_000 }).toBe(0)
  await desk.openFromMenu('订单', '订单管理')
  await page.setViewportSize({ width: 1920, height: 1080 })
  await expect.poll(async () => (await desk.cellsOf(order.orderNum))?.欠款总额).toBe((arrears - 321).toFixed(2))
})

test('an add-on sale that is too much for the card is paid in cash, with the shares as they were set', async () => {
  const { records, order, takeCard, balance, choose, type, press, sees, dialog, rowOf } = await openDesk()
  const { arrears } = balance().late
  await press('后期收款', rowOf(order.orderNum))
  await press('添加加挑记录')
  await choose(
    '产品',
    records.collection('products').where({ storeId: 2, status: 0 })[0]!.productName,
    dialog('添加加挑记录'),
  )
  await type('加挑内容', '加选二十张')
  await type('产品金额', '2000')
  await press('确定', dialog('添加加挑记录'))
  await rowOf('选片二销').click()
  await press('分配业绩')
  await press('平均分配')
  await press('确定', dialog('业绩分配'))

  await takeCard()
  await press('确认收款')
  await sees('会员卡余额不足')
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  expect(balance().late.arrears).toBe(arrears)
  expect(records.collection('flows').all().at(-1)).toMatchObject({
    memberId: 0,
    achievements: [{ achievementAmount: 1000 }],
  })
})

test('the deposit of a service order becomes a payment, and its sheet is printed beside a half-typed form', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: '#/theGuestPayment' })
  const { press, type, choose, field, sees, rowOf, dialog } = await userOf(page)
  const order = records.collection('orders').where({ storeId: 1, serviceType: serviceKinds.service })[1]!
  const before = balanceOf(records, order.id, 1).early
  await press('服务订单')
  await press('订单收款', rowOf(order.orderNum))
  const payment = dialog('订单收款')
  await press('收押金', payment)
  await type('收款金额', '88.8')
  await choose('支付方式', '现金')
  await page.getByRole('button', { name: '确认收押金' }).dblclick()
  await sees('收款成功')

  await press('转前期')
  await choose('收款类别', '订单定金')
  await payment.getByRole('row', { name: '加拍一组造型' }).locator('.tick').click()
  await press('确认转前期')
  await rowOf('押金转前期').waitFor()
  expect(balanceOf(records, order.id, 1)).toMatchObject({ deposit: 0, early: { received: before.received + 88.8 } })

  await type('备注', '写到一半', payment)
  await press('打印订单')
  await press('打印', dialog('打印订单'))
  await page.locator(`iframe[srcdoc*="${order.orderNum}"]`).waitFor({ state: 'attached' })
  await press('取消', dialog('打印订单'))
  expect(await field('备注', payment).inputValue()).toBe('写到一半')
})

test('a fresh order is refunded whole, partly to the card, and deleted on the offer', async () => {
  const desk = await openDesk((studio, { id: orderId, storeId, customerId }, card) => {
    const { collection } = studio
    for (const { id } of collection('rounds').where({ orderId }))
      collection('rounds').patch(id, { stages: blankStages(storeId) })
    for (const { id } of collection('arrangements').where({ orderId }))
      collection('arrangements').patch(id, { photographerStatus: 0 })
    collection('orderServices').removeWhere({ orderId })
    collection('flows').removeWhere({ orderId })
    const deposit = { orderId, storeId, customerId, status: 1, collectionTypeId: 1 }
    addFlow(studio, { ...deposit, received: 300, payMethodId: '1001' })
    addFlow(studio, { ...deposit, received: 200.5, payMethodId: '1092', memberId: card.id })
  })
  const { page, records, card, order, takeCard, choose, press, pressInBox, sees, field, rowOf } = desk
  const { balance } = cardBalance(records, card.id)

  await press('退款', rowOf(order.orderNum))
  await choose('退款方式', '现金')
  await expect.poll(() => field('退款金额').inputValue()).toBe('300')
  await page.getByRole('button', { name: '确认退款' }).dblclick()
  await page.getByRole('button', { name: '作废' }).waitFor()
  await takeCard('退款方式')
  await press('确认退款')
  await page.getByText('订单已全部退款, 是否删除订单').waitFor()
  await pressInBox('确定')
  await sees('删除成功')
  await expect.poll(() => desk.column('订单号')).toEqual([])

  await desk.openFromMenu('财务', '会员卡')
  await expect.poll(async () => (await desk.cellsOf(card.cardNumber))?.余额).toBe((balance + 200.5).toFixed(2))
  expect(records.collection('flows').where({ orderId: order.id, status: 17 })).toMatchObject([
    { received: 300 },
    { received: 200.5 },
  ])
})
