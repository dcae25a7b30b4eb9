import { createServer, type AddressInfo, type Socket } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

/** Takes connections and never answers. */
async function silentServer() {
  const waiting = new Set<Socket>()
  const server = createServer((socket) => {
    waiting.add(socket)
    socket.on('close', () => waiting.delete(socket)).on('error', () => {})
    socket.resume()
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => {
    for (const socket of waiting) socket.destroy()
    server.close()
  })
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, waiting }
}

test.each(['window', 'browser'] as const)('two silent services hold up nothing else, in a %s', async (place) => {
  const [customers, uploads] = [await silentServer(), await silentServer()]
  const { page } = await openClient({
    as: '店长',
    in: place,
    route: '#/home',
    services: { crmApi: customers.address, uploadFile: uploads.address },
    expectedErrors: /502|WebSocket|Network Error/, // the silent ones end with the journey
  })
  const { rowOf } = await userOf(page)
  const show = (route: string) => page.evaluate((hash) => (location.hash = hash), route)

  await page.getByRole('heading', { name: '快捷方式' }).waitFor()
  // every visit of the home page asks the customer service again
  for (let visits = 0; visits < 8; visits++) {
    await show('#/systemNotice')
    await page.getByRole('tab', { name: '系统通知' }).waitFor()
    await show('#/home')
    await page.getByRole('tab', { name: '系统通知' }).waitFor({ state: 'hidden' })
  }
  expect(customers.waiting.size).toBeGreaterThanOrEqual(6)
  await page.evaluate(() => {
    for (let count = 0; count < 8; count++) {
      document.body.append(Object.assign(new Image(), { src: `/uploadFile/${count}.png` }))
    }
  })
  await expect.poll(() => uploads.waiting.size, { timeout: 20_000 }).toBeGreaterThanOrEqual(6)

  await show('#/serviceType')
  await rowOf('全家福').waitFor()
  await page.reload({ waitUntil: 'commit' })
  await rowOf('全家福').waitFor()
  expect(await page.getByText('没有响应').count()).toBe(0) // and not because the others were given up
})
