import type { Page } from 'playwright-core'
import { userOf } from './user'

/** On the selection's list: finds an order by its number. */
export async function findSelection(page: Page, orderNum: string) {
  const { type, press, rowOf, toFirstColumn } = await userOf(page)
  await type('订单号、客户姓名/电话', orderNum)
  const found = page.waitForResponse(
    (reply) => reply.url().endsWith('erpOrder/list') && reply.request().postData()!.includes(orderNum),
  )
  await press('查询')
  await found
  await toFirstColumn()
  await rowOf(orderNum).waitFor()
}

/** Presses 开始选片 in a row of the list, takes the store's source where it is asked for, and gives the new window. */
export async function startSelection(page: Page, rowText: string) {
  const { press, rowOf } = await userOf(page)
  const opening = page.context().waitForEvent('page')
  await press('开始选片', rowOf(rowText))
  const enter = page.getByRole('button', { name: '进入选片' })
  if ((await Promise.race([opening, enter.waitFor().catch(() => null)])) === undefined) await enter.click()
  const window = await opening
  await window.locator('.photo-tile').first().waitFor()
  return window
}
