import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { userOf } from './user'

// What staff do on the pickup screen with all products of the order in whose row `rowText` stands.

async function inProgressDialog(page: Page, rowText: string, state: string, work: () => Promise<unknown>) {
  const { press, rowOf, dialog, column } = await userOf(page)
  await press('发片取件', rowOf(rowText))
  const progress = dialog('发片取件')
  await progress.locator('tbody tr[aria-selected=true]').first().waitFor()
  await work()
  await expect.poll(async () => new Set(await column('产品状态', progress))).toEqual(new Set([state]))
  await progress.locator('.el-dialog__headerbtn').click()
  await progress.waitFor({ state: 'hidden' })
}

export async function sendToFactory(page: Page, rowText: string, factoryName: string) {
  const { press, dialog } = await userOf(page)
  await inProgressDialog(page, rowText, '已发出', async () => {
    await press('发出')
    await dialog('选择厂家').getByText(factoryName).click()
    await press('确定', dialog('选择厂家'))
  })
}

export async function bringBack(page: Page, rowText: string) {
  const { press, dialog } = await userOf(page)
  await inProgressDialog(page, rowText, '已到店', () => press('已到店', dialog('发片取件').locator('section > header')))
}

export async function pickUp(page: Page, rowText: string) {
  const { press } = await userOf(page)
  await inProgressDialog(page, rowText, '已取件', () => press('客户取件'))
}
