import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { freeDay } from '../test/schedule'
import { userOf } from './user'

/** The board on the day that nobody is booked on, with its free places. */
export async function showFreeDay(page: Page) {
  await page.evaluate((day) => localStorage.setItem('takenControlTime', JSON.stringify([day, day])), freeDay)
  await page.reload()
  const box = page.locator('.board .el-checkbox', { hasText: '显示空档期' })
  await box.waitFor()
  // what a service keeps of the board may come between the look and the click
  async function placesShown() {
    if (!(await box.locator('input').isChecked())) await box.click()
    return page.locator('.free-place').count()
  }
  await expect.poll(placesShown, { timeout: 30_000, interval: 1000 }).toBeGreaterThan(0)
}

/** Selects the first free place and opens an order's photo control, which proposes that time. */
export async function arrangeInFreePlace(page: Page, orderNum: string) {
  const { press, type, dialog, rowOf } = await userOf(page)
  await page.locator('.free-place').first().click()
  await press('摄控', page.locator('.board'))
  await type('订单号/姓名/电话', orderNum, dialog('选择订单'))
  await press('查询', dialog('选择订单'))
  await press('安排工作', rowOf(`${orderNum}-1`))
  const spot = dialog('摄控').locator('.grid-row').first()
  await expect.poll(() => spot.innerText()).toContain('09:00-10:30')
  return {
    spot,
    async choosePhotographer(name: string) {
      await spot.locator('[data-field=photographer] input').click()
      const picker = page.locator('.el-popover').filter({ visible: true })
      await press('清空', picker)
      await type('搜索', name, picker)
      await picker.locator('.result', { hasText: name }).click()
      await press('确定', picker)
      await expect.poll(() => spot.locator('[data-field=photographer] input').inputValue()).toBe(name)
    },
    save: () => press('保存本次摄控', spot),
  }
}

/** Confirms where the dialog asks. */
export async function closeDialog(page: Page, title: string) {
  const { dialog, pressInBox } = await userOf(page)
  const question = page.locator('.el-message-box').filter({ visible: true })
  await question.waitFor({ state: 'hidden' })
  await dialog(title).locator('.el-dialog__headerbtn').first().click()
  await expect.poll(async () => (await question.count()) > 0 || !(await dialog(title).count())).toBe(true)
  if (await question.count()) await pressInBox('确定')
  await dialog(title).waitFor({ state: 'hidden' })
}
