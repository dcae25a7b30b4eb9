import { afterEach, expect, test, vi } from 'vitest'
import { dialog, pressInBox, settled, toasts } from '@test/page'
import { openState } from '@test/screen'
import { useImageServer } from './useImageServer'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a server that is too small shows itself once a day; a forced upgrade bars the work each time', async () => {
  const { state: server, answer } = await openState(useImageServer)
  expect(await server.answers()).toBe(true)
  const small = { ...server.status, threadNum: 7 }
  async function readyAfterDialog(text: string) {
    const isReady = server.ready()
    await expect.poll(() => dialog()?.textContent, { timeout: 20_000 }).toContain(text)
    dialog()!.querySelector<HTMLElement>('.el-dialog__headerbtn')!.click()
    return isReady
  }

  answer('img/checkServer', { code: 1, data: small })
  expect(await readyAfterDialog('服务器配置不达标')).toBe(true)
  expect(await server.ready()).toBe(true)
  answer('img/checkServer', { code: 1, data: { ...small, needUpgrade: 2, isForce: 1 } })
  expect(await readyAfterDialog('否则系统将无法正常使用')).toBe(false)
})

test('a browser is asked for what the work needs, and not for its number', async () => {
  const { state: server, sent } = await openState(useImageServer)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 Chrome/215.0.1')
  expect(await server.ready()).toBe(true)

  vi.stubGlobal('navigator', { userAgent: navigator.userAgent })
  expect(await server.ready()).toBe(false)
  vi.unstubAllGlobals()
  expect(document.body.textContent).toContain('您的浏览器不兼容，请联系客服')
  await pressInBox('确定')
  expect(sent('img/checkServer')).toHaveLength(1)
})

test.each([
  ['is silent', () => new Promise<Response>(() => {}), () => toasts().join(), '请求超时'],
  ['refuses connections', () => Promise.reject(new TypeError('fetch failed')), () => dialog()?.textContent, '访问不通'],
])('a server that %s is asked ten times', async (_, reply, shown, text) => {
  const { state: server, answer, sent } = await openState(useImageServer)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  answer('img/checkServer', reply)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const isReady = server.ready()
  for (let tries = 1; tries <= 10; tries++) {
    await vi.waitFor(() => expect(sent('img/checkServer')).toHaveLength(tries), { interval: 10 })
    await settled()
    expect(document.querySelector('.checkServerLoading')?.textContent).toContain('服务器检测中...')
    await vi.advanceTimersByTimeAsync(2000)
  }
  vi.useRealTimers()
  expect(await isReady).toBe(false)
  await expect.poll(shown, { timeout: 20_000 }).toContain(text)
  expect(sent('img/checkServer')).toHaveLength(10)
  const mask = () => document.querySelector<HTMLElement>('.checkServerLoading')
  await expect.poll(() => mask()?.style.display ?? 'none').toBe('none')
})
