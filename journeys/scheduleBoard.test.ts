import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdersOf } from '../peers/common/organisation/access'
import { posts } from '../peers/common/organisation/posts'
import { dayAfter, today } from '../peers/kernel/days'
import { freeDay, offerPlaces, unbookedOrder } from '../test/schedule'
import { arrangeInFreePlace, closeDialog, showFreeDay } from './booking'
import { openClient } from './harness'
import { userOf } from './user'

const board = '#/takenControl'
const dayCell = (page: Page, day: string) => page.locator(`.month-calendar [data-day="${day}"]`)

test('a free place is given to an order, past a photographer on leave; calendar, guests and orders agree', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: board })
  const { press, pressInBox, sees, type, cellsOf, openFromMenu } = await userOf(page)
  const { orderNum } = unbookedOrder(records).row
  const [away, present] = holdersOf(records, 1, posts.photographer)
  const [leave] = records.collection('leaves').where({ clerkId: away!.id })
  records.collection('leaves').patch(leave!.id, { leaveEndDate: freeDay })
  await showFreeDay(page)

  const { choosePhotographer, save } = await arrangeInFreePlace(page, orderNum)
  await choosePhotographer(away!.name)
  await save()
  await page.getByText(`${away!.name}在该时间已请假`).waitFor()
  await pressInBox('取消')
  await choosePhotographer(present!.name)
  await save()
  await sees('成功')
  await closeDialog(page, '摄控')
  await closeDialog(page, '选择订单')

  const time = `${freeDay} 09:00-10:30`
  await expect.poll(async () => (await cellsOf(present!.name))?.拍摄预约时间).toContain(time)
  await press('月历')
  await expect.poll(() => dayCell(page, freeDay).textContent()).toContain('拍照客人：0/1/13')
  await openFromMenu('订单', '订单管理')
  await type('关键字', orderNum)
  await press('查询')
  await page.locator('.list-page [role=grid]').evaluate((grid) => (grid.scrollLeft = 700))
  await expect.poll(async () => (await cellsOf(time))?.拍摄档期).toBe(time)
})

test('of two windows that take the last place, the second keeps what was typed and saves without one', async () => {
  const { page, context, records } = await openClient({
    as: '前台',
    in: 'browser',
    route: board,
  })
  offerPlaces(records, 1)
  const [one, other] = [unbookedOrder(records), unbookedOrder(records)]
  const [photographer] = holdersOf(records, 1, posts.photographer)
  await showFreeDay(page)
  const secondPage = await context.newPage()
  await secondPage.goto(page.url())
  await showFreeDay(secondPage)
  const [first, second] = [
    await arrangeInFreePlace(page, one.row.orderNum),
    await arrangeInFreePlace(secondPage, other.row.orderNum),
  ]
  await second.choosePhotographer(photographer!.name)

  await first.save()
  await (await userOf(page)).sees('成功')
  const { sees } = await userOf(secondPage)
  await second.save()
  await sees('档期已占用')
  await second.save()
  await sees('成功')
  expect([one.spots()[0], other.spots()[0]]).toMatchObject([
    { isUseSchedule: 1, photographerStartDate: `${freeDay} 09:00:00` },
    { isUseSchedule: 0, photographerClerks: [{ clerkId: photographer!.id }] },
  ])
})

test('a slot that one date gets is offered on that date only', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: board })
  const { press, type, sees, dialog } = await userOf(page)
  const { orderNum } = unbookedOrder(records).row
  await showFreeDay(page)
  await press('修改档期')
  await dialog().getByText('16:30-18:00').waitFor()
  await press('+ 添加档期')
  await type('开始', '19:00', dialog())
  await type('结束', '20:00', dialog())
  await page.keyboard.press('Enter')
  await type('请输入档期数量', '1', dialog())
  await press('保存', dialog())
  await sees('成功')
  await closeDialog(page, '')
  await page.locator('.free-place', { hasText: '19:00-20:00' }).or(page.getByText('0/14')).first().waitFor()

  const { spot } = await arrangeInFreePlace(page, orderNum)
  async function offered() {
    await spot.locator('.slot-field').click()
    await page.getByRole('option', { name: '16:30-18:00' }).waitFor()
    const slots = await page.getByRole('option').allInnerTexts()
    await page.keyboard.press('Escape')
    return slots.join()
  }
  expect(await offered()).toContain('19:00-20:00')
  await spot.locator('.day-load-field').click()
  const weekAway = dayAfter(Number(freeDay.slice(8)) > 14 ? -7 : 7, freeDay)
  await page.locator(`button[data-day="${weekAway}"]`).filter({ visible: true }).click()
  await expect.poll(offered).not.toContain('19:00-20:00')
})

test('the link of the home page leads to the guests of a kind; text, days and kind outlast the month and the tab', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: `${board}?customerId=1` })
  const { press, type, field, column, openFromMenu } = await userOf(page)
  const kind = () => page.locator('.board [role=tab][aria-selected=true]').innerText()
  await expect.poll(() => column('选片预约时间')).toEqual(Array(4).fill(expect.stringContaining(today())))
  expect(await kind()).toBe('选片客人')

  const [phone] = await column('客户电话')
  await type('订单号/姓名/电话', phone!)
  await page.keyboard.press('Enter')
  await expect.poll(() => column('客户电话')).toEqual([phone])
  await press('月历')
  await dayCell(page, today()).waitFor()
  await press('客人')
  expect(await field('订单号/姓名/电话').inputValue()).toBe(phone)
  await expect.poll(() => column('客户电话')).toEqual([phone])

  await press('明天')
  await press('月历')
  await page.getByRole('tab', { name: '摄控本' }).locator('.is-icon-close').click()
  await page.locator('.board').waitFor({ state: 'detached' })
  await openFromMenu('摄控', '摄控本')
  await expect.poll(() => column('选片预约时间')).toEqual([expect.stringContaining(dayAfter(1))])
  expect(await kind()).toBe('选片客人')
})

test('by keys alone: through the month, into a day, to the menu of a guest and a colour', async () => {
  const { page } = await openClient({ as: '前台', in: 'browser', route: board })
  const keys = async (...names: string[]) => {
    for (const name of names) await page.keyboard.press(name)
  }
  const focusedDay = () => page.evaluate(() => document.activeElement?.getAttribute('data-day'))
  await page.locator('.grid-row').first().waitFor()
  await page.getByRole('radio', { name: '客人' }).focus()
  await keys('ArrowLeft')
  await dayCell(page, today()).waitFor()
  for (let tabs = 0; tabs < 30 && !(await focusedDay()); tabs++) await keys('Tab')
  for (const [key, days] of [['ArrowDown', 7] as const, ['ArrowUp', 0] as const, ['ArrowRight', 1] as const]) {
    await keys(key)
    await expect.poll(focusedDay).toBe(dayAfter(days))
  }
  await keys('Enter')
  const first = page.locator('.grid-row', { hasText: dayAfter(1) }).first()
  await first.waitFor()

  await keys('ArrowDown', 'ContextMenu')
  const marked = page.locator('.mx-context-menu-item.keyboard-focus')
  await page.getByText('重要客户').waitFor()
  await expect.poll(() => keys('ArrowDown').then(() => marked.allInnerTexts()), { interval: 20 }).toEqual(['重要客户'])
  await keys('Enter')
  await expect.poll(() => first.evaluate((row) => getComputedStyle(row).backgroundColor)).toBe('rgb(142, 69, 133)')
  expect(await page.evaluate(() => document.activeElement?.role)).toBe('grid')
  expect(await page.getByRole('dialog').count()).toBe(0)
})
