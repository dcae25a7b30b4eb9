import { chromium, type Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { openClient } from './harness'

test('an update from its notice to the restart, which waits for work that is not finished', async () => {
  const { page, context, host } = await openClient({ as: '前台', route: '#/home' })
  /** Until the update window asks whether to restart. */
  async function update(start: () => Promise<unknown>) {
    const opened = context.waitForEvent('page')
    await start()
    const window = await opened
    await window.getByText('新版本 2.10.0 已准备好').waitFor()
    return window
  }
  const leave = (window: Page) => Promise.all([window.waitForEvent('close'), window.getByText('关闭此窗体').click()])

  const news = page.getByRole('button', { name: '知道了' })
  await page.addLocatorHandler(news, () => news.click()) // notices come one after the other
  await page.getByText('当前版本 2.9.4').waitFor()
  const first = await update(() => page.getByRole('button', { name: '立即更新' }).click())
  await page.evaluate(() => {
    window.onbeforeunload = (event) => event.preventDefault()
  })
  await first.getByRole('button', { name: '现在重启' }).click()
  await first.getByText('还有窗口在处理任务').waitFor()
  await leave(first)
  await page.evaluate(() => {
    window.onbeforeunload = null
  })

  // what is typed is asked about first, and the restart waits for the answer
  const third = await update(() => page.evaluate(() => window.desktopHost!.send('handleUpdate')))
  await page.evaluate(() => (location.hash = '#/blacklist'))
  await page.getByRole('button', { name: '新增' }).click()
  await page.getByRole('dialog').getByRole('textbox').first().fill('还没保存')
  const question = page.locator('.el-message-box')
  await third.getByRole('button', { name: '现在重启' }).click()
  await question.getByText('修改尚未保存').waitFor()
  await question.getByRole('button', { name: '取消' }).click()
  await third.getByText('还有窗口在处理任务').waitFor()
  await leave(third)

  const second = await update(() => page.evaluate(() => window.desktopHost!.send('handleUpdate')))
  const ended = second.waitForEvent('close')
  await second.getByRole('button', { name: '现在重启' }).click()
  await question.getByText('修改尚未保存').waitFor()
  await question.getByRole('button', { name: '确定' }).click()
  await ended
  await vi.waitFor(async () => {
    // the browser that ends may take the call and give no answer
    const connection = { isLocal: true, noDefaults: true, timeout: 5000 }
    const browser = await chromium.connectOverCDP(await host.debuggingAddress(), connection)
    const [restarted] = browser.contexts()[0]!.pages()
    await restarted!.getByText('林晓棠').waitFor({ timeout: 5000 })
    expect(await restarted!.evaluate(() => window.desktopHost!.version)).toBe('2.10.0')
  }, 40_000)
})

test('what a release brought, from the home page to its video', async () => {
  const { page } = await openClient({ as: '前台', route: '#/home' })
  await page.getByRole('button', { name: '查看详情' }).click()
  await page.waitForURL('**/#/editionManage?customerId=*')
  await page.getByRole('heading', { name: '首页焕新' }).waitFor()
  const video = page.locator('video').first()
  await video.evaluate((player: HTMLVideoElement) => player.play())
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
  await page.getByText('版本更新').last().click()
  await page.getByRole('button', { name: '查询' }).waitFor()
})

test('a screen whose code is lost leaves the window at home, and the rest of the client at work', async () => {
  const expectedErrors = /dynamically imported module|ERR_FAILED/
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/home', expectedErrors })
  await page.route('**/assets/OrderList-*.js', (request) => request.abort())
  await page.getByRole('navigation', { name: '菜单' }).waitFor()
  await page.evaluate(() => (location.hash = '#/orderManage'))
  await page.getByText('页面加载失败').waitFor()
  await page.waitForURL('**/#/home')
  await page.getByRole('navigation', { name: '菜单' }).waitFor()
})
