import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('whoever types names and presses Enter or Tab chooses them, and sends nothing before its time', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/otherexpenses' })
  const { press, field, dialog, sees } = await userOf(page)
  const { keyboard } = page
  const cursorAt = (label: string) =>
    expect.poll(() => field(label, dialog()).evaluate((input) => input === document.activeElement)).toBe(true)

  await press('其他收入录入')
  await cursorAt('科目')
  const found = page.locator('.el-cascader__suggestion-item').filter({ visible: true })
  await keyboard.insertText('租赁')
  await keyboard.press('Tab')
  await field('科目', dialog()).click()
  await found.filter({ hasText: '场地租赁' }).click() // several have that name
  for (const [subject, key] of [
    ['礼服', 'Enter'],
    ['场地', 'Tab'],
  ] as const) {
    await keyboard.insertText(subject)
    await found.filter({ hasText: subject }).waitFor()
    await keyboard.press(key)
    await expect.poll(() => field('科目', dialog()).inputValue()).toContain(subject)
  }
  for (const text of ['13912345678', '周敏敏', '100', '40', '现金']) {
    await keyboard.insertText(text)
    await keyboard.press('Tab')
  }
  await cursorAt('收款人') // past the button that adds a method

  /** The list takes the cursor when it is open. */
  async function openStaff() {
    await field('收款人', dialog()).press('Enter')
    await expect.poll(() => field('搜索').evaluate((input) => input === document.activeElement)).toBe(true)
  }
  await openStaff()
  await keyboard.insertText('思远')
  await keyboard.press('Escape') // the next name takes the place of this one
  await cursorAt('收款人')
  await field('收款人', dialog()).dblclick()
  await keyboard.insertText('雨桐')
  await keyboard.press('Enter')
  await expect.poll(() => field('搜索').inputValue()).toBe('')
  await keyboard.press('Enter')
  await cursorAt('收款人')
  await openStaff()
  await page.getByRole('button', { name: '移除陈雨桐' }).press('Enter')
  await page.locator('.picker').getByRole('button', { name: '确定' }).press('Tab')
  await expect.poll(() => field('收款人', dialog()).inputValue()).not.toContain('陈雨桐')
  expect(records.collection('otherOrders').where({ customerName: '周敏敏' })).toEqual([])

  await press('确定', dialog())
  await sees('录入成功')
  const [flow] = records.collection('otherOrders').where({ customerName: '周敏敏' })
  expect(flow).toMatchObject({ categoryName3: '场地租赁' })
})

test('Ctrl+S saves what was just typed, and after a refusal the user goes on there', async () => {
  const { page, records, user } = await openClient({ as: '店长', in: 'browser', route: '#/orderManage' })
  const { press, choose, rowOf } = await userOf(page)
  const orders = records.collection('orders').where({ storeId: user!.storeId })
  const withBabies = orders.filter(({ babys }) => babys.length > 0)
  const newest = withBabies.reduce((one, other) => (one.createTime > other.createTime ? one : other))
  await press('编辑订单', rowOf(newest.orderNum))
  await choose('历法', '阴历')
  const birthday = page.getByPlaceholder('如 1990-02-30')
  await birthday.fill('1990-02-30')
  await page.route('**/updateCustomerInfo', (route) => route.fulfill({ json: { code: 500, msg: '请稍后再试' } }))
  const save = page.waitForRequest(/updateCustomerInfo/)
  await birthday.press('Control+S')
  expect((await save).postData()).toContain('1990-02-30')
  const isIn = (field: Locator) => field.evaluate((input) => input === document.activeElement)
  await expect.poll(() => isIn(birthday)).toBe(true)

  const day = page.locator('.el-date-editor input').first()
  await day.fill('2027-03-05')
  const again = page.waitForResponse(/updateCustomerInfo/)
  await day.press('Control+S')
  await again
  await expect.poll(() => isIn(day)).toBe(true)
  expect(await day.getAttribute('aria-expanded')).toBe('false') // its calendar would lie over the form

  await press('删除', page.locator('.baby').first())
  const withoutBaby = page.waitForRequest(/updateCustomerInfo/)
  await page.keyboard.press('Control+S') // in no field: the button has gone with the baby
  await withoutBaby
})

test('a choice that is named before its list has come is made when it comes', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/otherexpenses' })
  const { press, field, dialog } = await userOf(page)
  let answer = () => {}
  const answered = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/crm/dict/page/list*', (route) => answered.then(() => route.continue()))
  await press('其他收入录入')
  await field('所属门店', dialog()).focus()
  const { name } = records.collection('stores').find(1)!
  await page.keyboard.insertText(name)
  await page.keyboard.press('Tab')
  const shown = field('所属门店', dialog()).locator('xpath=ancestor::*[contains(@class, "el-select")][last()]')
  const chosen = shown.locator('.el-select__placeholder', { hasText: name })
  expect(await chosen.count()).toBe(0)
  answer()
  await chosen.waitFor()
})
