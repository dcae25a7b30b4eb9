import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

const names = { module: '新春特辑', group: '满堂红', case: '爷爷奶奶和小福星' }

/** Draws the finger over the page, as a customer does who turns a picture. */
async function swipe(page: Page, from: number, to: number) {
  const session = await page.context().newCDPSession(page)
  const steps = 12
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 400 }] })
  await touch('touchStart', from)
  for (let step = 1; step <= steps; step++) await touch('touchMove', from + ((to - from) * step) / steps)
  await touch('touchEnd')
  await session.detach()
}

test('what the manager adds is shown at the counter, on a screen and a tablet; hidden, it is gone for the next customer', async () => {
  const client = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/home',
    expectedErrors: /ERR_INTERNET_DISCONNECTED/,
    beyond: ['orderModule/getFirstList data(*)'],
  })
  const { page } = client
  const user = await userOf(page)
  await user.press('知道了')

  // a module of two levels, a group in it, and in this a case
  await user.openFromMenu('网店', '接单系统')
  await user.press('添加模块')
  await user.type('模块标题', names.module)
  await user.type('标题英文', 'NEW YEAR')
  await user.press('一级+二级分类页+内容页')
  await user.press('下一步')
  await user.press('确定', user.dialog('选择模块页面布局'))
  await user.press('添加分类')
  const form = page.locator('.settings form')
  await user.addPicture(form.getByRole('button', { name: '上传图片' }))
  await user.type('分类标题', names.group)
  await user.press('保存', form)
  const card = page.locator('.cover-card', { hasText: names.group })
  await page.getByRole('heading', { name: '分类编辑' }).waitFor({ state: 'hidden' })
  await card.getByRole('button', { name: names.group, exact: true }).click()

  await page.getByRole('button', { name: '添加案例' }).hover()
  await user.press('创建案例')
  await user.addPicture(form.getByRole('button', { name: '上传图片' }).first())
  await user.type('案例标题', names.case)
  await form.getByRole('button', { name: '上传图片' }).last().click()
  const media = user.dialog('编辑图片详情')
  let posted = 0
  await page.route('**/cloudStorage', (route) =>
    ++posted === 4 ? route.abort('internetdisconnected') : route.continue(),
  )
  const buffer = await page.screenshot()
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    media.getByRole('button', { name: '上传图片' }).click(),
  ])
  await chooser.setFiles([1, 2, 3, 4, 5, 6].map((place) => ({ name: `${place}.png`, mimeType: 'image/png', buffer })))
  await media.getByText('上传失败', { exact: true }).waitFor()
  await user.press('保存', media)
  await expect.poll(() => media.locator('.is-loading').count()).toBe(0)
  await media.getByTitle('重试').click()
  await user.press('保存', media)
  await form.getByText('6张').waitFor()
  await user.press('保存', form)
  await page.locator('.cover-card', { hasText: names.case }).waitFor()
  await page.getByRole('heading', { name: '案例编辑' }).waitFor({ state: 'hidden' })

  // at the counter, on a large screen
  await page.getByRole('link', { name: '首页' }).click()
  const [counter] = await Promise.all([page.waitForEvent('popup'), user.press('打开展示橱窗')])
  await counter.setViewportSize({ width: 1920, height: 1080 })
  await counter.getByRole('button', { name: names.module }).click()
  await counter.getByRole('button', { name: names.group }).click()
  await counter.getByRole('button', { name: names.case }).click()
  const view = counter.getByRole('dialog', { name: names.case })
  await expect.poll(() => view.getByRole('button', { name: /^放大第/ }).count()).toBe(6)
  await view.getByRole('button', { name: '放大第 5 张' }).click()
  await counter.keyboard.press('ArrowRight')
  await view.getByText('6 / 6').waitFor()
  const isWhole = await view.getByAltText(`${names.case} 6`).evaluate((one: HTMLImageElement) => one.naturalWidth > 0)
  expect(isWhole).toBe(true)

  // on a tablet, by touch alone
  const tablet = await client.openFor('前台', '#/orderTaking', {
    viewport: { width: 1280, height: 800 },
    hasTouch: true,
  })
  for (const name of [names.module, names.group, names.case, '放大第 1 张']) {
    await tablet.getByRole('button', { name }).tap()
    const targets = await tablet.getByRole('button').filter({ visible: true }).all()
    for (const target of targets) expect((await target.boundingBox())!.height).toBeGreaterThanOrEqual(48)
  }
  await swipe(tablet, 1000, 250)
  await tablet.getByText('2 / 6').waitFor()
  await swipe(tablet, 250, 1000)
  await tablet.getByText('1 / 6').waitFor()

  // hidden between two customers
  await user.openFromMenu('网店', '接单系统')
  await user.press(`编辑模块${names.module}`)
  const popover = page.locator('.el-popover', { hasText: '模块标题' }).filter({ visible: true })
  await popover.getByText('隐藏', { exact: true }).click()
  await user.press('保存', popover)
  await page.locator('.menu .module.hidden', { hasText: names.module }).waitFor()
  for (const name of ['返回', '返回', '回到首页']) await tablet.getByRole('button', { name }).last().tap()
  await tablet.getByRole('button', { name: '风格案例' }).waitFor()
  await expect.poll(() => tablet.getByRole('button', { name: names.module }).count()).toBe(0)
})
