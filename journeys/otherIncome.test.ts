import { expect, test } from 'vitest'
import { cardBalance, otherBalance } from '../peers/common/payments/balances'
import { openClient } from './harness'
import { userOf } from './user'

test('an income is entered half paid, the rest paid by card, a part given back, and its voucher printed', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/otherexpenses' })
  const { press, type, choose, rowOf, dialog, sees, field, cellsOf, column } = await userOf(page)
  const card = records.collection('memberCards').where({ storeId: 1 })[2]!
  const before = cardBalance(records, card.id).balance
  await rowOf('何佳').waitFor()

  await press('其他收入录入')
  await type('付款人电话', card.mobile, dialog())
  await type('付款人', '周敏敏', dialog())
  await type('应收金额', '200', dialog())
  await type('实收金额', '76.55', dialog())
  await field('科目', dialog()).click()
  await page.getByRole('menuitem', { name: '租赁收入' }).click()
  await page.getByRole('menuitem', { name: '礼服租赁' }).click()
  await choose('支付方式', '现金', dialog())
  await page.getByRole('button', { name: '确定' }).dblclick()
  await sees('录入成功')
  const orders = records.collection('otherOrders').where({ customerName: '周敏敏' })
  expect(orders).toHaveLength(1)

  await press('收款', rowOf('周敏敏'))
  await choose('支付方式', '会员卡')
  await rowOf(card.cardNumber).click()
  await press('确定', dialog('选择会员卡'))
  await page.getByRole('button', { name: '确认收款' }).dblclick()
  await sees('收款成功')
  expect(cardBalance(records, card.id).balance).toBe(before - 123.45)
  await page.keyboard.press('Escape')

  await press('退款', rowOf('周敏敏'))
  await choose('退款方式', '现金')
  await expect.poll(() => field('退款金额').inputValue()).toBe('76.55')
  await type('退款金额', '76.56')
  await press('确认退款')
  await sees('最多可退76.55元')
  await type('退款金额', '20')
  await press('确认退款')
  await rowOf('20.00').waitFor()
  await page.keyboard.press('Escape')
  expect(otherBalance(records, orders[0]!)).toMatchObject({ received: 200, refunded: 20, arrears: 0 })
  await expect.poll(() => cellsOf('周敏敏')).toMatchObject({ 退款金额: '-20.00' })

  await press('打印凭证', rowOf('周敏敏'))
  await dialog('打印凭证').getByText('欠款：0.00').waitFor()
  await press('关闭')

  // the journal has each of them once
  await page.goto(page.url().replace(/#.*/, '#/dailyfinance'))
  await press('查询')
  const amounts = async () => {
    const [names, received] = await Promise.all([column('客户姓名'), column('金额(实收)')])
    return received.filter((_, place) => names[place] === '周敏敏')
  }
  await expect.poll(amounts).toEqual(['20.00', '123.45', '76.55'])
})
