import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BrowserContext, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'

async function openSecondWindow(context: BrowserContext, page: Page) {
  const opened = context.waitForEvent('page')
  await page.evaluate(() => window.desktopHost!.openWindow({ route: '#/login', name: 'second' }))
  const second = await opened
  await second.getByText('账号登录').waitFor()
  return second
}

test('every window of the client reads files through the host; a plain browser has no host', async () => {
  const { page, context, folder } = await openClient()
  const file = join(folder, '选片 清单.txt')
  writeFileSync(file, '三十张精修')
  const second = await openSecondWindow(context, page)
  expect(await second.evaluate((path) => window.desktopHost!.readText(path), file)).toBe('三十张精修')

  const plain = await openClient({ in: 'browser' })
  await plain.page.getByText('账号登录').waitFor()
  expect(await plain.page.evaluate(() => 'desktopHost' in window)).toBe(false)
})

test('windows share what is kept for all, but neither a window nor an embedded page touches the session of another', async () => {
  const { page, context } = await openClient()
  await page.getByText('账号登录').waitFor()
  await page.evaluate(() => sessionStorage.setItem('selectOrderNum', 'A1'))

  const second = await openSecondWindow(context, page)
  const heard = page.evaluate(
    () => new Promise((hear) => window.addEventListener('storage', ({ key, newValue }) => hear([key, newValue]))),
  )
  await second.evaluate(() => localStorage.setItem('lastCheckUser', 'true'))
  expect(await heard).toEqual(['lastCheckUser', 'true'])
  expect(await second.evaluate(() => sessionStorage.getItem('selectOrderNum'))).toBeNull()

  // A page empties its session store when it starts.
  await page.evaluate(() => {
    const frame = document.createElement('iframe')
    frame.src = './#/login'
    frame.name = 'embedded'
    document.body.append(frame)
  })
  await page.frameLocator('iframe[name=embedded]').getByText('账号登录').waitFor()
  expect(await page.evaluate(() => sessionStorage.getItem('selectOrderNum'))).toBe('A1')
})
