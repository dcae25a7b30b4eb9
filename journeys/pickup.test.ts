import { expect, test } from 'vitest'
import { bringBack, pickUp, sendToFactory } from './deliverySteps'
import { openClient } from './harness'
import { userOf } from './user'

/** The demo order that is designed and paid. */
const orderId = 10

test('products go to the factory and come back, and are handed over only once all is paid; the process board follows', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: '#/pickUp' })
  const { press, rowOf, dialog, field, choose, type, sees, column, openFromMenu, toFirstColumn } = await userOf(page)
  const { orderNum, seryPrice } = records.collection('orders').find(orderId)!
  const { factoryName } = records.collection('factories').where({ storeId: 1 })[0]!
  const log = () =>
    records
      .collection('operationLog')
      .where({ orderId, moduleId: 8 })
      .filter(({ actionId }) => actionId > 151)
  const close = (title: string) => dialog(title).locator('.el-dialog__headerbtn').click()

  async function standsOnBoardIn(state: string) {
    await openFromMenu('流程', '流程管控')
    await page.getByRole('tab', { name: state, exact: true }).click()
    await page.getByRole('heading', { name: state, exact: true }).waitFor()
    await field('关键字').fill(orderNum)
    await press('查询')
    await expect.poll(() => column('订单号')).toEqual([orderNum])
    await openFromMenu('流程', '发片取件')
    await page.getByText('产品查询').waitFor()
    await toFirstColumn()
  }

  await type('关键字', orderNum)
  await press('查询')
  await press('发片取件', rowOf(orderNum))
  await press('发出')
  await dialog('选择厂家').getByText(factoryName).click()
  await press('取消')
  await expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toBe('发出')
  await close('发片取件')
  expect(log()).toEqual([])

  await sendToFactory(page, orderNum, factoryName)
  await standsOnBoardIn('已发厂家')
  await expect.poll(() => toFirstColumn().then(() => column('厂家'))).toEqual([factoryName, factoryName, factoryName])
  await bringBack(page, orderNum)
  await standsOnBoardIn('厂家发出')

  records.collection('orders').patch(orderId, { seryPrice: seryPrice + 200 })
  await press('发片取件', rowOf(orderNum))
  await dialog('发片取件').getByText(factoryName).first().waitFor()
  await press('客户取件')
  await sees('存在未结清的订单')
  await close('发片取件')

  await openFromMenu('财务', '客户收款')
  await press('前期收款', rowOf(orderNum))
  await choose('收款类别', '订单尾款')
  await type('收款金额', '200')
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await close('收款')

  await openFromMenu('流程', '发片取件')
  await page.getByText('产品查询').waitFor()
  await pickUp(page, orderNum)
  await standsOnBoardIn('全部完成')
  expect(log().map(({ content }) => content.replace(/^.+已/, ''))).toEqual([`发出（${factoryName}）`, '到店', '取件'])
})
