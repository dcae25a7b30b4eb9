import { expect, test } from 'vitest'
import { settingsOf } from '../peers/common/organisation/storeSettings'
import { today } from '../peers/kernel/days'
import { demoPrinters } from '../peers/print-service/records'
import { unbookedOrder } from '../test/schedule'
import { openClient } from './harness'
import { userOf } from './user'

test('the guests of today go onto a day sheet with the ticked columns, and onto cards, four to a page', async () => {
  const { page, records } = await openClient({
    as: '前台',
    route: '#/takenControl',
    prepare: (studio) =>
      studio
        .collection('storeSettings')
        .patch(settingsOf(studio, 1).id, { printerType: 1, printerA4: demoPrinters.a4 }),
  })
  const { press, dialog } = await userOf(page)
  const jobs = () => records.collection('printJobs').all()
  async function choosePrint(name: string) {
    await press('打印', page.locator('.board'))
    await page.getByRole('menuitem', { name }).click()
  }
  async function printed(count: number) {
    await expect.poll(() => jobs().length, { timeout: 20_000 }).toBe(count)
    return JSON.stringify(jobs().at(-1)!.calls)
  }
  const guest = await page.locator('.grid-row [data-field=customerName]').first().innerText()
  // booked by a colleague since the board has loaded its list
  const { row, spots } = unbookedOrder(records)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: `${today()} 19:00:00` })
  const { customerId } = records.collection('orders').find(row.orderId)!
  const newcomer = records.collection('customers').find(customerId)!.name

  await choosePrint('顾客服务表')
  await dialog('打印顾客服务表').getByText('拍摄状态').click()
  await dialog('打印顾客服务表').getByText('客户电话').click()
  await press('打印', dialog('打印顾客服务表'))
  const sheet = await printed(1)
  for (const text of [`${today().slice(5).replace('-', '月')}日拍照顾客服务表`, guest, newcomer, '已拍摄'])
    expect(sheet).toContain(text)
  expect(sheet).not.toContain('客户电话')
  await dialog('打印顾客服务表').waitFor({ state: 'hidden' })

  await choosePrint('工作单')
  const cards = await printed(2)
  const pages = Math.ceil(cards.match(/客人姓名/g)!.length / 4)
  expect(pages).toBeGreaterThan(1)
  for (const text of [guest, newcomer, `页：1/${pages}`, `页：${pages}/${pages}`]) expect(cards).toContain(text)

  await press('服务客人')
  await choosePrint('顾客服务表')
  await press('打印', dialog('打印顾客服务表'))
  expect(await printed(3)).toMatch(new RegExp(`${today()} \\d\\d:\\d\\d`))
})
