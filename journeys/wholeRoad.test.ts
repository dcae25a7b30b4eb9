import { expect, test } from 'vitest'
import { holdersOf } from '../peers/organisation/access'
import { posts } from '../peers/organisation/posts'
import { freeDay } from '../test/schedule'
import { arrangeInFreePlace, closeDialog, showFreeDay, showFreePlaces } from './booking'
import { atReception } from './reception'

const name = '林晚'
const mobile = '13900005555'
const deposit = 500

async function openStudio() {
  const desk = await atReception('#/clientResourceManage', showFreePlaces)
  const { page, records, openFromMenu, field, cellsOf } = desk
  const customer = () => records.collection('customers').where({ mobile })[0]!
  const order = () => records.collection('orders').where({ customerId: customer().id })[0]!

  /** Opens a list and looks for the customer, as the next colleague would. */
  async function findIn(group: string, list: string) {
    await openFromMenu(group, list)
    await page.getByRole('tab', { name: list, selected: true }).first().waitFor()
    await field('关键字').fill(mobile)
    await field('关键字').press('Enter')
    await expect.poll(() => page.locator('.list-page .grid-row').filter({ visible: true }).count()).toBe(1)
  }
  /** What the order list says, in a window wide enough for all its columns. */
  async function expectOrder(cells: Record<string, unknown>) {
    await findIn('订单', '订单管理')
    await page.setViewportSize({ width: 9000, height: 600 })
    await expect.poll(() => cellsOf(name)).toMatchObject(cells)
    await page.setViewportSize({ width: 1366, height: 768 })
  }
  return { ...desk, customer, order, findIn, expectOrder }
}
type Studio = Awaited<ReturnType<typeof openStudio>>

async function enterAndInvite({ page, press, type, sees, dialog, rowOf, pickDay, customer }: Studio) {
  await press('录入客资')
  await dialog().locator('.el-loading-mask').waitFor({ state: 'hidden' })
  await dialog().locator('.el-form-item', { hasText: '客户姓名' }).locator('input').first().fill(name)
  await type('手机号', mobile, dialog())
  await dialog().locator('.channel input').fill('抖音')
  await page.locator('.el-cascader__suggestion-item', { hasText: '抖音' }).first().click()
  await press('保存', dialog())
  await sees('录入成功')

  await rowOf(mobile).getByText(name).dblclick()
  await press('预约到店')
  await pickDay(0)
  await page.locator('.follow-up .clock input').press('Enter')
  await page.getByRole('option', { name: '14:00' }).click()
  await type('备注', '周末带宝宝来看样片', page.locator('.follow-up'))
  await press('保存', dialog())
  await page.getByText('更新成功').waitFor()
  expect(customer().appointmentTime).toContain('14:00')
  // the panel has gone on to the next customer
  await page.locator('.el-drawer__close-btn').click()
}

async function orderWithDeposit(studio: Studio) {
  const { page, press, type, choose, field, sees, dialog, rowOf, formIsReady, customer, order } = studio
  await page.getByRole('tab', { name: '已预约' }).click()
  await rowOf(mobile).getByText(name).dblclick()
  await page.locator('.customer-panel').getByText(customer().customerNumber).waitFor()
  await press('开单', dialog())
  await expect.poll(() => field('客户姓名', page.locator('.form-page')).inputValue()).toBe(name)
  await formIsReady()
  await choose('套系名称', '百天小月亮')
  await expect.poll(() => field('套系价格').inputValue()).not.toBe('')
  await press('保存订单')
  await press('去收款')
  await choose('收款类别', '订单定金')
  await type('收款金额', String(deposit))
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await dialog().locator('.el-dialog__headerbtn').click()
  await expect.poll(() => page.locator('.grid-row [data-field=orderNum]').allInnerTexts()).toEqual([order().orderNum])
}

async function book({ page, records, sees, openFromMenu, order }: Studio) {
  await openFromMenu('摄控', '摄控本')
  await page.locator('.board').waitFor()
  await showFreeDay(page)
  const { choosePhotographer, save } = await arrangeInFreePlace(page, order().orderNum)
  await choosePhotographer(holdersOf(records, 1, posts.photographer)[1]!.name)
  await save()
  await sees('成功')
  await closeDialog(page, '摄控')
  await closeDialog(page, '选择订单')
  await page.locator('.board .grid-row', { hasText: name }).waitFor()
}

test('a customer goes the whole road, from the first call to the album in her hands', async () => {
  const studio = await openStudio()
  const { expectOrder, order } = studio

  await enterAndInvite(studio)
  await orderWithDeposit(studio)
  const rest = order().seryPrice - deposit
  await expectOrder({ 欠款总额: rest.toFixed(2) })
  await book(studio)
  await expectOrder({ 订单状态: '已预约待拍摄', 拍摄档期: `${freeDay} 09:00-10:30` })
}, 300_000)
