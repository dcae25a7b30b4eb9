import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import type { BrowserContext } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdersOf } from '../peers/common/organisation/access'
import { posts } from '../peers/common/organisation/posts'
import { freeDay } from '../test/schedule'
import { arrangeInFreePlace, closeDialog, showFreeDay } from './booking'
import { bringBack, pickUp, sendToFactory } from './deliverySteps'
import { drawPhotos } from './imports/cameraCard'
import { importFiles } from './importSteps'
import { atReception } from './reception'
import { startSelection } from './selectionList'
import { pickFirst, selectorOf } from './selectionWindow'
import { openSettlement } from './settleSteps'
import { userOf } from './user'

const name = '林晚'
const mobile = '13900005555'
const [deposit, addOn] = [500, 360]
const [retouched, picked] = [10, 4]

const services = /^\/(storeApi|erpApi|crmApi|groupOrderSystem|kestrow_open_platform)\//

/** Every answer is late. The first one to each save gets lost on its way: the studio has done what it was asked for. */
async function slowDown(context: BrowserContext) {
  const saved = new Set<string>()
  await context.route(
    ({ pathname }) => services.test(pathname),
    async (route) => {
      const key = route.request().headers()['idempotency-key']
      if (!key || saved.has(key)) {
        await setTimeout(300)
        return route.continue()
      }
      saved.add(key)
      await route.fetch()
      await route.abort('connectionreset')
    },
  )
  return saved
}

interface Way {
  plain?: boolean
  isTroubled?: boolean
}

async function openStudio({ plain, isTroubled }: Way) {
  const client = await atReception('#/clientResourceManage', {
    in: 'window',
    plain,
    ...(isTroubled && { keepsKeys: true, expectedErrors: /ERR_CONNECTION_RESET|请求失败/ }),
  })
  const lost = isTroubled ? await slowDown(client.context) : undefined
  const desk = { ...client, lost, ...(isTroubled && (await userOf(client.page, { isImpatient: true }))) }
  const { page, records, openFromMenu, field, cellsOf, toFirstColumn } = desk
  const customer = () => records.collection('customers').where({ mobile })[0]!
  const order = () => records.collection('orders').where({ customerId: customer().id })[0]!

  /** Opens a list and looks for the customer, as the next colleague would. */
  async function findIn(group: string, list: string) {
    await openFromMenu(group, list)
    await page.getByRole('tab', { name: list, selected: true }).first().waitFor()
    await field('关键字').fill(mobile)
    await field('关键字').press('Enter')
    const rows = page.locator('.list-page .grid-row').filter({ visible: true })
    await rows.first().waitFor()
    const others = rows.filter({ hasNotText: order().orderNum })
    await expect.poll(() => toFirstColumn().then(() => others.count())).toBe(0)
  }
  /** What the order list says, in a window wide enough for all its columns. */
  async function expectOrder(cells: Record<string, unknown>) {
    await findIn('订单', '订单管理')
    await page.setViewportSize({ width: 9000, height: 600 })
    await expect.poll(() => cellsOf(name)).toMatchObject(cells)
    await page.setViewportSize({ width: 1366, height: 768 })
  }
  /** Nobody closes a dialog that is still saving. */
  const closePayments = () => page.locator('.plain-dialog:not(.is-saving) .el-dialog__headerbtn').last().click()
  return { ...desk, customer, order, findIn, expectOrder, closePayments }
}
type Studio = Awaited<ReturnType<typeof openStudio>>

async function enterAndInvite({ page, press, type, sees, dialog, rowOf, pickDay, customer }: Studio) {
  await press('录入客资')
  await dialog().locator('.el-loading-mask').waitFor({ state: 'hidden' })
  await dialog().locator('.el-form-item', { hasText: '客户姓名' }).locator('input').first().fill(name)
  await type('手机号', mobile, dialog())
  await dialog().getByPlaceholder('请选择渠道').fill('抖音')
  await page.locator('.el-cascader__suggestion-item', { hasText: '抖音' }).first().click()
  await press('保存', dialog())
  await sees('录入成功')

  await rowOf(mobile).getByText(name).dblclick()
  await press('预约到店')
  await pickDay(0)
  await page.locator('.follow-up .clock input').fill('14:00')
  await page.keyboard.press('Tab')
  await type('备注', '周末带宝宝来看样片', page.locator('.follow-up'))
  await press('保存', dialog())
  await page.getByText('更新成功').waitFor()
  expect(customer().appointmentTime).toContain('14:00')
  // the panel has gone on to the next customer, where there is one
  await page.keyboard.press('Escape')
}

async function orderWithDeposit(studio: Studio) {
  const { page, press, type, choose, field, sees, dialog, rowOf, formIsReady, customer, order, closePayments } = studio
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
  await closePayments()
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

async function importIn(studio: Studio, list: string, files: string[] | string, state: string) {
  const { page, findIn, rowOf } = studio
  await findIn('流程', list)
  await importFiles(page, name, files)
  await rowOf(name).getByText(state, { exact: true }).first().waitFor()
}

async function selectAndSettle({ page, findIn, rowOf, records, order }: Studio) {
  await findIn('流程', '选片')
  const window = await startSelection(page, name)
  await expect.poll(() => selectorOf(window).tiles.count()).toBe(retouched)
  const [product] = records.collection('orderProducts').where({ orderId: order().id })
  await pickFirst(window, picked, product!.productName)

  const { addSale, finish, close, press, choose, sees, dialog } = await openSettlement(window)
  await addSale('加挑相框', addOn)
  await press('收款')
  await dialog('后期收款')
    .locator('.grid-row', { hasText: addOn.toFixed(2) })
    .click()
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await dialog('后期收款').locator('.plain-dialog:not(.is-saving) .el-dialog__headerbtn').click()
  await finish(picked, 10)
  await close()
  await window.close()
  await rowOf(name).getByText('已选片', { exact: true }).waitFor()
}

async function payTheRest({ findIn, press, rowOf, choose, type, sees, closePayments }: Studio, amount: number) {
  await findIn('财务', '客户收款')
  await press('前期收款', rowOf(name))
  await choose('收款类别', '订单尾款')
  await type('收款金额', String(amount))
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await closePayments()
}

async function giveBack({ page, findIn, press, rowOf, choose, type, closePayments }: Studio, amount: number) {
  await findIn('财务', '客户收款')
  await press('退款', rowOf(name))
  await choose('退款方式', '现金')
  await type('退款金额', String(amount))
  await press('确认退款')
  await page.getByRole('button', { name: '作废' }).waitFor()
  await closePayments()
}

/** What the seller earns in this month, as it is computed for everybody. */
async function earnPay({ openFromMenu, field, press, cellsOf, order }: Studio) {
  await openFromMenu('薪资', '薪资计算')
  const month = order().createTime.slice(0, 7)
  await field('选择月').fill(month)
  await field('选择月').press('Enter')
  await press('计算薪资')
  const pay = async () => Number((await cellsOf(order().orderClerks[0]!.clerkName))?.['业绩提成（元）'] ?? 0)
  await expect.poll(pay, { timeout: 60_000 }).toBeGreaterThan(0)
}

async function closeLook({ press, pressInBox, rowOf, sees }: Studio) {
  await press('看版完成', rowOf(name))
  await pressInBox('确定')
  await sees('看版已完成')
}

test.each<[string, Way]>([
  ['where the services answer only what the real ones do', {}],
  ['with all that the demo studio offers', { plain: false }],
  ['where answers are late or get lost, and everybody saves with a double click', { isTroubled: true }],
])(
  'a customer goes the whole road, from the first call to the album in her hands, %s',
  async (_, way) => {
    const studio = await openStudio(way)
    const { page, records, folder, continueAs, findIn, expectOrder, order } = studio
    const money = (paid: number, due: number) => ({ 已付总额: paid.toFixed(2), 欠款总额: due.toFixed(2) })

    await enterAndInvite(studio)
    await orderWithDeposit(studio)
    const { id: orderId, seryPrice } = order()
    const rest = seryPrice - deposit
    await expectOrder({ 订单状态: '已订单待预约', ...money(deposit, rest) })
    await book(studio)
    await expectOrder({ 订单状态: '已预约待拍摄', 拍摄档期: `${freeDay} 09:00-10:30` })

    await continueAs('店长')
    const card = await drawPhotos(join(folder, 'card'), 12)
    await importIn(studio, '拍照', card.slice(0, 6), '拍摄中') // the first of two spots
    await importIn(studio, '拍照', card.slice(6), '已拍摄')
    await expectOrder({ 订单状态: '已拍摄待初修' })
    await importIn(studio, '初修', card.slice(0, retouched), '已初修')
    await expectOrder({ 订单状态: '已初修待安排选片' })

    await selectAndSettle(studio)
    await expectOrder({ 选片状态: '已选片', ...money(deposit + addOn, rest) })
    await payTheRest(studio, rest)

    await drawPhotos(join(folder, '精修'), picked)
    await importIn(studio, '精修', join(folder, '精修'), '已精修')
    await closeLook(studio)
    await expectOrder({ 订单状态: '待设计' })
    await drawPhotos(join(folder, '设计'), 2)
    await importIn(studio, '设计', join(folder, '设计'), '已设计')
    await closeLook(studio)
    await expectOrder({ 订单状态: '已设计待发厂家' })

    await findIn('流程', '发片取件')
    await sendToFactory(page, name, records.collection('factories').where({ storeId: 1 })[0]!.factoryName)
    await expectOrder({ 订单状态: '已发厂家' })
    await findIn('流程', '发片取件')
    await bringBack(page, name)
    await pickUp(page, name)
    await expectOrder({ 订单状态: '已取件完成', ...money(seryPrice + addOn, 0) })

    const log = records.collection('operationLog').where({ orderId, moduleId: 8 })
    expect(log.map(({ content }) => /^导入.+|已(发出|到店|取件)/.exec(content)?.[0]).join(' ')).toBe(
      '导入原片6张 导入原片6张 导入初修片10张 导入精修片4张 导入设计片2张 已发出 已到店 已取件',
    )

    await giveBack(studio, 60)
    await expectOrder(money(seryPrice + addOn - 60, 60))
    const flows = records.collection('flows').where({ orderId })
    expect(flows.map(({ received }) => received)).toEqual([deposit, addOn, rest, 60])
    await earnPay(studio)
    if (studio.lost) expect(studio.lost.size).toBeGreaterThan(20)
  },
  400_000,
)
