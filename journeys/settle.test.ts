import { expect, test } from 'vitest'
import { orderRow } from '../peers/common/orders/orderRow'
import { roundOf } from '../peers/common/orders/records'
import { cardBalance } from '../peers/common/payments/balances'
import { dayOf } from '../peers/kernel/days'
import { addRunningSelection } from '../test/settling'
import { openClient } from './harness'
import { findSelection, startSelection } from './selectionList'
import { openSettlement } from './settleSteps'
import { userOf } from './user'

test('a product on top is paid from a card just recharged; list, sheet, arrears and schedule show the end', async () => {
  const { page: main, records } = await openClient({
    as: '前台',
    route: '#/choosePhotosList',
    beyond: ['selectedFilm/addPickProducts'],
  })
  const { key, round, customer, photos } = addRunningSelection(records)
  const cards = records.collection('memberCards')
  const card = cards.patch(cards.where({ storeId: 1 })[0]!.id, customer)!
  const row = () => orderRow(records, roundOf(records, key)!)
  const [{ arrears }, { balance }] = [row(), cardBalance(records, card.id)]

  const reception = await userOf(main)
  await findSelection(main, round.orderNum)
  const page = await startSelection(main, round.orderNum)
  const desk = await openSettlement(page)
  const { settlement, press, pressInBox, type, choose, sees, dialog, rowOf, cellsOf } = desk
  const owed = () => settlement.locator('.fact-strip dd').last().textContent()
  await press('加挑产品')
  await type('请输入产品名称进行搜索', '星空')
  await press('查询')
  await dialog('产品查询').getByText('星空圣经册').dblclick()
  await press('确定', dialog('产品查询'))
  await expect.poll(() => cellsOf('星空圣经册', settlement)).toMatchObject({ 来源: '加挑', 售价: '680.00' })
  await desk.addSale('圣经册一本', 680)
  await expect.poll(owed).toBe((arrears + 680).toFixed(2))

  await press('加挑充值')
  await rowOf(card.cardNumber).dblclick()
  await type('充值金额', '1000')
  await type('实收金额', '900')
  await type('赠送金额', '100')
  await choose('支付方式', '微信')
  await press('确定', dialog('会员卡充值'))
  await pressInBox('取消')

  await press('收款')
  await dialog('后期收款').locator('.sales .grid-row').click()
  await type('收款金额', '600')
  await choose('支付方式', '会员卡')
  await dialog('选择会员卡').getByText(card.cardNumber).dblclick()
  await page.getByText(`卡号 ${card.cardNumber}`).waitFor()
  await press('确认收款')
  await sees('收款成功')
  await dialog('后期收款').locator('.plain-dialog:not(.is-saving) .el-dialog__headerbtn').click()
  const left = arrears + 80
  await expect.poll(owed).toBe(left.toFixed(2))
  expect(cardBalance(records, card.id).balance).toBe(balance + 1000 - 600)

  await desk.bookFineLook()
  await type('整体备注', '肤色自然一些')
  await desk.finish()
  const look = row().lookRefinerDate
  await press('产品')
  await press('打单')
  await dialog('打印选片').getByText('肤色自然一些').waitFor()
  const sheet = await dialog('打印选片').textContent()
  for (const text of ['星空圣经册', photos[0]!.imgName, '680/900', dayOf(look), `总欠款：${left}`])
    expect(sheet).toContain(text)
  await press('取消', dialog('打印选片'))
  await desk.close()

  // the list has loaded again by itself
  await expect
    .poll(() => reception.cellsOf(round.orderNum))
    .toMatchObject({ 选片状态: '已选片', 欠款总额: left.toFixed(2) })
  await main.bringToFront()
  await main.getByRole('link', { name: '摄控本' }).first().click()
  await reception.press('未来一个月')
  await reception.press('精修看版客人')
  await reception
    .rowOf(customer.name)
    .filter({ hasText: look.slice(0, 16) })
    .waitFor()
})
