import { expect, test } from 'vitest'
import { balanceOf, cardBalance } from '../peers/payments/balances'
import { demoPrinters } from '../peers/printService/records'
import { openClient } from './harness'
import { userOf } from './user'

/** Opens a dialog for the order of the customer who has two cards, in a store that asks for codes and has printers. */
async function openPayment(entry: string) {
  const client = await openClient({
    as: '前台',
    route: '#/orderManage',
    prepare({ collection }) {
      const printers = { printerA4: demoPrinters.a4, printerTriplicate: demoPrinters.voucher }
      collection('storeSettings').remove(1)
      collection('storeSettings').insert({ ...collection('storeSettings').find(2)!, ...printers, id: 1, storeId: 1 })
    },
  })
  const { page, records } = client
  const user = await userOf(page)
  const card = records.collection('memberCards').where({ storeId: 1 })[1]!
  const order = records.collection('orders').where({ customerId: card.customerId })[0]!
  const search = user.field('关键字')
  await search.fill(order.orderNum)
  await search.press('Enter')
  await user.rowOf(order.orderNum).click({ button: 'right' })
  await page.getByText(entry, { exact: true }).click()

  async function takeCard() {
    await user.choose('支付方式', '会员卡')
    await user.rowOf(card.cardNumber).click()
    await user.press('确定', user.dialog('选择会员卡'))
    await user.press('获取验证码')
    await user.sees('验证码已发送')
    await user.type('短信验证码', records.collection('textCodes').all().at(-1)!.code)
    await user.press('确定', user.dialog('会员卡消费短信验证'))
    await page.getByText(`卡号 ${card.cardNumber}`).waitFor()
  }
  return { ...client, ...user, card, takeCard, balance: () => balanceOf(records, order.id, 1) }
}

test('a deposit by the second of two cards is booked once on a double click, and its voucher printed', async () => {
  const { page, records, card, takeCard, balance, choose, type, press, sees, tick } = await openPayment('前期收款')
  const { arrears } = balance().early
  await choose('收款类别', '订单定金')
  await type('收款金额', '321')
  await takeCard()
  await page.getByRole('button', { name: '确认收款' }).dblclick()
  await sees('收款成功')

  await tick('321.00')
  await press('打印凭证')
  await press('确认打印')
  await expect
    .poll(() => JSON.stringify(records.collection('printJobs').all()), { timeout: 20_000 })
    .toContain(card.cardNumber)
  expect(balance().early.arrears).toBe(arrears - 321)
  expect(cardBalance(records, card.id).consumpAmount).toBe(321)
})

test('an add-on sale that is too much for the card is paid in cash, with the shares as they were set', async () => {
  const { records, takeCard, balance, choose, type, press, sees, dialog, rowOf } = await openPayment('加挑收款')
  await press('添加加挑记录')
  await choose(
    '产品',
    records.collection('products').where({ storeId: 1, status: 0 })[0]!.productName,
    dialog('添加加挑记录'),
  )
  await type('加挑内容', '加选二十张')
  await type('产品金额', '2000')
  await press('确定', dialog('添加加挑记录'))
  await rowOf('加选二十张').click()
  await press('分配业绩')
  await press('平均分配')
  await press('确定', dialog('业绩分配'))

  await takeCard()
  await press('确认收款')
  await sees('会员卡余额不足')
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  expect(balance().late.arrears).toBe(0)
  expect(records.collection('flows').all().at(-1)).toMatchObject({
    memberId: 0,
    achievements: [{ achievementAmount: 1000 }],
  })
})
