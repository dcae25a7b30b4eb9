import { expect, test } from 'vitest'
import { openClient } from './harness'

const openMap = (expectedErrors?: RegExp) =>
  openClient({ as: '店长', dist: '.cache/pages/widgets', route: '#/Map', expectedErrors })

test("a store's place is found by a search or a click; of two quick clicks the second counts", async () => {
  const { page } = await openMap()
  const map = page.frameLocator('iframe[title=地图]')
  const markers = map.locator('[data-marker]')
  const store = () => page.getByTestId('store').textContent()
  const field = page.getByPlaceholder('搜索地点或地址')
  const search = (text: string) => field.fill(text).then(() => field.press('Enter'))
  await markers.waitFor()

  const { x, y, width, height } = (await page.getByTitle('地图').boundingBox())!
  const click = (right: number, down: number) => page.mouse.click(x + width / 2 + right, y + height / 2 + down)
  // a frame in a process of its own takes clicks only a while after it is drawn
  await expect.poll(() => click(0, -60).then(store), { interval: 500 }).not.toContain('湖滨路 128 号')
  await click(100, -20)
  await click(200, -20)
  await expect.poll(store).toMatch(/^浙江省杭州市.+路\d+号（120\.22/)
  expect(await store()).toContain(await field.inputValue())
  await click(-50, 10) // the lake
  await page.getByText('这里没有地址，请换个位置').waitFor()
  expect(await markers.count()).toBe(0)

  await search('湖滨')
  await expect.poll(store).toBe('晨光儿童摄影湖滨店（120.161，30.2545）')
  await markers.waitFor()
  await search('无此地')
  await page.getByText('没有找到“无此地”').waitFor()
  await markers.waitFor({ state: 'detached' })
})

test('the script of an outside service reaches neither the host, nor the session, nor the servers', async () => {
  const { page, context } = await openMap(/403|ERR_FAILED|CORS|Content Security Policy/)
  await page.frameLocator('iframe[title=地图]').locator('svg').waitFor()
  const frame = page.frames().find((one) => one.url().endsWith('outside.html'))!
  const reached = await frame.evaluate(async () => {
    const ways: Record<string, () => unknown> = {
      bridge: () => window.desktopHost ?? (window as { __hostCall?: unknown }).__hostCall,
      page: () => window.parent.document,
      session: () => localStorage,
      cookies: () => typeof document.cookie,
      settings: () => fetch('/settings.json'),
    }
    const tries = Object.entries(ways).map(([name, way]) =>
      Promise.resolve()
        .then(way)
        .then(
          (found) => (found ? [name] : []),
          () => [],
        ),
    )
    return (await Promise.all(tries)).flat()
  })
  expect(reached).toEqual([])

  // and the page itself runs no script from elsewhere
  await context.route('http://localhost:8000/**', (route) =>
    route.fulfill({ body: '', contentType: 'text/javascript' }),
  )
  await expect(page.addScriptTag({ url: 'http://localhost:8000/print.js' })).rejects.toThrow()
})

test('a map that could not be reached is tried again', async () => {
  const { page, withoutServers } = await openMap(/502|ERR_/)
  await page.frameLocator('iframe[title=地图]').locator('svg').waitFor()
  await withoutServers(async () => {
    await page.reload()
    await page.getByText('地图加载失败').waitFor()
  })
  await page.getByRole('button', { name: '重试' }).click()
  await page.frameLocator('iframe[title=地图]').locator('[data-marker]').waitFor()
})

test('no link in a text from outside takes the place of the client', async () => {
  const elsewhere = 'https://elsewhere.example/'
  const links = [
    `<a href="${elsewhere}" target="_top">甲</a>`,
    `<img src="./logo.svg" alt="乙" width="40" height="40" usemap="#m"><map name="m"><area shape="default" href="${elsewhere}"></map>`,
    `<svg width="80" height="40"><a href="${elsewhere}"><rect width="80" height="40" fill="red" /></a></svg>`,
    `<svg width="80" height="40"><a xlink:href="${elsewhere}" target="_top"><rect width="80" height="40" /></a></svg>`,
  ]
  const { page, context } = await openClient({
    as: '店长',
    route: '#/editionManage',
    prepare({ collection }) {
      for (const { id } of collection('versionNotes').all())
        collection('versionNotes').patch(id, { versionDescribe: links.join('<br>') })
    },
  })
  await context.route(`${elsewhere}**`, (route) => route.fulfill({ body: 'elsewhere', contentType: 'text/html' }))
  await page.getByRole('button', { name: '详情' }).first().click()
  const text = page.locator('.safe-html')
  const address = page.url()
  for (const link of [
    text.getByText('甲'),
    text.getByAltText('乙'),
    text.locator('rect').first(),
    text.locator('rect').last(),
  ]) {
    await link.click()
    await page.waitForTimeout(500)
    expect(page.url()).toBe(address)
  }
  const opened = context.pages().filter((other) => other !== page)
  expect(opened.map((other) => other.url())).toEqual([elsewhere, elsewhere])
  expect(await opened[0]!.evaluate(() => window.opener)).toBeNull()
})
