import type { Page } from 'playwright-core'
import { userOf } from './user'

/** The salesperson's hands in the settle dialog, which this opens from a selection window. */
export async function openSettlement(page: Page) {
  const user = await userOf(page)
  const { press, type, sees, dialog } = user
  await press('保存')
  const settlement = dialog('选片结算')
  await settlement.getByText('加挑金额').first().waitFor()

  return {
    ...user,
    settlement,
    async addSale(addProduct: string, amount: number) {
      await press('加挑与收款')
      await type('加挑金额', String(amount))
      await type('加挑产品', addProduct)
      await press('添加加挑记录')
      await user
        .rowOf(addProduct)
        .filter({ hasText: amount.toFixed(2) })
        .waitFor()
    },
    /** The first free slot, three weeks ahead. */
    async bookFineLook() {
      await press('后续安排')
      await settlement.locator('.day-load-field input').first().press('Enter')
      await page.locator('[data-day]:focus').waitFor()
      for (let week = 0; week < 3; week++) await page.keyboard.press('ArrowDown')
      await page.keyboard.press('Enter')
      await settlement.locator('.slot-field input:enabled').first().press('Enter')
      await page
        .getByRole('option', { name: /^\d\d:\d\d-/, disabled: false })
        .first()
        .click()
    },
    /** Completes a selection that wasn't complete before. */
    async finish(photos = 20, pages = 10) {
      await press('后续安排')
      await type('精修张数', String(photos))
      await type('设计P数', String(pages))
      await press('保存', settlement)
      await press('确定', dialog('保存选片'))
      await sees('选片完成')
      await dialog('保存选片').waitFor({ state: 'hidden' })
    },
    async close() {
      await press('关闭', settlement)
      await settlement.waitFor({ state: 'hidden' })
    },
  }
}
