import { expect, test } from 'vitest'
import { customersNow, withStatus } from '../peers/customers/withStatus'
import { openClient } from './harness'
import { userOf } from './user'

test('the reception gives a customer up; the manager follows the reminder and sends that back', async () => {
  const { page, records, user, continueAs } = await openClient({
    as: '前台',
    in: 'browser',
    route: '#/clientResourceManage',
    beyond: ['customer/detail/: data(checkInfo(*))'],
  })
  const { press, type, choose, rowOf, dialog } = await userOf(page)
  const customers = records.collection('customers')
  const { id, name, mobile } = customers.where({ netSalesId: user!.clerkId, firstStatusCode: 'FOLLOW' })[0]!
  async function openReminders() {
    await press('知道了')
    await page.getByRole('button', { name: '提醒', exact: true }).click()
  }

  await rowOf(mobile).getByText(name).dblclick()
  await press('标记无用')
  await dialog().locator('.el-form-item', { hasText: '无用类型' }).locator('.el-radio').first().click()
  await choose('无用原因', '空号错号')
  await type('备注', '打了三次都是空号', dialog().locator('.follow-up'))
  await press('保存', dialog())
  await dialog().page().getByText('更新成功').waitFor() // until then the remark is unsaved work
  await expect.poll(() => withStatus(records, customers.find(id)!).firstStatusCode).toBe('AUDIT')

  await continueAs('店长')
  await openReminders()
  await press(
    '客户详情',
    dialog()
      .locator('article', { hasText: `“${name}”的客资无效审核` })
      .first(),
  )
  const panel = page.locator('.customer-panel')
  await panel.locator('.follow-up').getByText('打了三次都是空号').waitFor()
  await panel.locator('.el-radio', { hasText: '打回' }).click()
  await type('备注', '先加微信再问一次', panel.locator('.follow-up'))
  await press('保存', panel)
  await expect.poll(() => customers.find(id)).toMatchObject({ firstStatusCode: 'FOLLOW', isSentBack: 1 })

  await continueAs('前台')
  await openReminders()
  await dialog().getByText('被打回：先加微信再问一次').waitFor()
})

test('a figure of the home page leads to as many customers, and Enter opens one', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/home' })
  const { press, column, rowOf } = await userOf(page)
  const waiting = customersNow(records).filter((one) => one.storeId === 1 && one.firstStatusCode === 'ALLOT')
  await press('知道了')
  await page.getByRole('button', { name: `${waiting.length} 待分配客资` }).click()
  await expect.poll(() => column('电话')).toHaveLength(waiting.length)
  await rowOf(waiting[0]!.mobile).getByText(waiting[0]!.name).click()
  await page.keyboard.press('Enter')
  await page.locator('.customer-panel').getByText(waiting[0]!.customerNumber).waitFor()
})
