import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

const hasFocus = (target: Locator) => target.evaluate((element) => element === document.activeElement)

function keyboardOf(page: Page) {
  return {
    /** Presses a key until the focus has come to the target. */
    async reach(target: Locator, key = 'Tab') {
      await target.waitFor({ state: 'attached' })
      for (let presses = 0; !(await hasFocus(target)); presses++) {
        if (presses > 90) throw new Error(`the keyboard doesn't reach ${String(target)}`)
        await page.keyboard.press(key)
      }
    },
    focused: (target: Locator) => expect.poll(() => hasFocus(target)).toBe(true),
    press: async (...keys: string[]) => {
      for (const key of keys) await page.keyboard.press(key)
    },
    type: (text: string) => page.keyboard.type(text),
    formIsReady: () => page.locator('.form-page > .el-loading-mask').waitFor({ state: 'hidden' }),
  }
}

test('a known customer gets a new order, up to its payment, with the keyboard alone', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: '#/billing' })
  const { field, dialog } = await userOf(page)
  const { reach, focused, press, type, formIsReady } = keyboardOf(page)
  const customer = records
    .collection('customers')
    .find(records.collection('orders').where({ storeId: 1 })[0]!.customerId)!
  const colleague = records.collection('clerks').where({ storeId: 1, status: 1 }).at(-1)!
  const button = (name: string) => page.getByRole('button', { name }).filter({ visible: true })

  await focused(field('客户电话'))
  await type(customer.mobile)
  await press('Tab')
  await focused(page.locator('.el-message-box').getByRole('button', { name: '确定' }))
  await press('Enter')
  await expect.poll(() => field('客户姓名').inputValue()).toBe(customer.name)
  await page.locator('.el-message-box').waitFor({ state: 'hidden' })

  await reach(page.getByRole('combobox', { name: '服务类型', exact: true }), 'Shift+Tab')
  await press('Enter')
  await page.getByRole('option', { name: '全家福' }).waitFor()
  await press('ArrowDown', 'ArrowDown', 'Enter')
  await field('第二联系人').waitFor({ state: 'hidden' })
  await formIsReady()

  await reach(field('套系名称'))
  await type('春秋两次')
  await expect.poll(() => page.getByRole('option').allTextContents()).toEqual(['春秋两次约定'])
  await press('Enter')
  await page.getByRole('heading', { name: '第二次拍摄' }).first().waitFor()
  await formIsReady()

  await reach(field('开发人'))
  await type(colleague.name)
  await button(colleague.name).last().waitFor()
  await press('ArrowDown', 'Enter')
  await focused(field('搜索'))
  await press('Enter')
  await expect.poll(() => field('开发人').inputValue()).toContain(colleague.name)

  await reach(button('增加次数'))
  await press('Enter')
  await reach(page.locator('.day-load-field input').first())
  await press('Enter')
  await page.locator('[data-day]:focus').waitFor()
  await press('ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter')
  await page.locator('.slot-field input:enabled').first().waitFor({ state: 'attached' })
  await reach(page.locator('.slot-field input').first())
  await press('Enter')
  await page.getByRole('option').first().waitFor()
  await press('ArrowDown', 'Enter', 'Control+s')

  await focused(button('去收款'))
  await press('Enter')
  const order = records.collection('orders').all().at(-1)!
  await dialog().getByText(order.seryName).first().waitFor()
  expect(order).toMatchObject({ customerId: customer.id, serviceType: 6, seryName: '春秋两次约定' })
  expect(order.orderDevelopId.at(-1)!.clerkId).toBe(colleague.id)
  expect(records.collection('rounds').where({ orderId: order.id })).toHaveLength(3)
  expect(records.collection('arrangements').where({ orderId: order.id })[0]!.photographerStartDate).not.toBe('')
})

test('a half-typed order is there after its page was killed', async () => {
  const { page, context, host, records } = await openClient({ as: '前台', in: 'browser', route: '#/billing' })
  const { type, choose, field } = await userOf(page)
  await keyboardOf(page).focused(field('客户电话'))
  await choose('服务类型', '孕妇摄影')
  await field('预产期').waitFor()
  await type('客户电话', '13900001111')
  await choose('套系名称', '孕味静待花开')
  await type('订单备注', '写到一半')
  await expect.poll(() => JSON.stringify(records.collection('orderDrafts').all())).toMatch(/孕味静待花开.*写到一半/)

  const crashed = page.waitForEvent('crash')
  void (await context.newCDPSession(page)).send('Page.crash').catch(() => 'it dies before it answers')
  await crashed
  await page.close()

  const again = await context.newPage()
  await again.goto(`${host.address}#/billing`)
  const next = await userOf(again)
  await expect.poll(() => next.field('订单备注').inputValue()).toBe('写到一半')
  expect(await next.field('客户电话').inputValue()).toBe('13900001111')
  await again.getByText('孕味静待花开').first().waitFor()
})
