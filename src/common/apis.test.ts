import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { ask } from '@/core/feedback'
import { notOffered, whenOutdated, type Api } from '@/core/request'
import { withoutBlanks } from '@/core/request/body'
import { onSessionGone } from '@/core/request/replies'
import { sessionToken } from '@/core/session'
import { settings } from '@/core/settings'
import { notices, toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import { crmApi, erpApi, openPlatform, groupOrderSystem, marketingExports, contentPlatform, storeApi } from './apis'
import { pageSizes } from './columns'

let answer: (() => Response | Promise<Response>) | undefined
let studio: Studio
let sent: Studio['requests']

beforeEach(() => {
  answer = undefined
  studio = openStudio()
  studio.answer(/./, () => answer?.())
  sent = studio.requests
})

const reply = (code: unknown, more: object = {}) => (answer = () => Response.json({ code, msg: '服务器的话', ...more }))

test('the peers accept what the page signs and refuse anything else', async () => {
  expect(await pageSizes.save('/#/orderManage', 50)).toMatchObject({ ok: true })
  expect(await pageSizes.load('/#/orderManage')).toMatchObject({ data: 50 })
  expect(await pageSizes.load('/#/other')).toMatchObject({ data: -1 })
  expect(sent[1]!.url).toContain('routePath=%2F%23%2ForderManage&')

  const forged = await studio.app.request('/erpApi/clerk/page/num/config/config/change', {
    method: 'POST',
    body: JSON.stringify({ tableCount: 1 }),
    headers: { erpToken: sent[0]!.headers.get('erptoken')!, sign: sent[0]!.headers.get('sign')!, signCheck: '1' },
  })
  expect(await forged.json()).toMatchObject({ code: 0, msg: '签名校验失败' })
})

test('bodies lose empty texts and phones with stars at every depth, lists keep their length', () => {
  const body = { a: '', b: { c: '137****3804', d: 0 }, e: ['', '名'], f: null, g: ' ', h: {}, i: [] }
  expect(withoutBlanks(body)).toEqual({ b: { d: 0 }, e: [null, '名'], f: null, g: ' ', h: {}, i: [] })
})

test('a search for orders loses the quotes and slashes of a pasted number', async () => {
  const search = { queryParams: `'/A/1\\'`, page: 1 }
  for (const path of ['sorvane/erpOrder/list', 'other/list']) await erpApi.post(path, search)
  expect(sent.map(({ data }) => data)).toEqual([{ ...search, queryParams: 'A/1' }, search])
})

test('addresses, queries and headers go out as the services read them', async () => {
  reply(1)
  await storeApi.get('/p', { storeId: 5, type: 2 })
  await groupOrderSystem.post('q', { empty: '' })
  await marketingExports.get('export', { a: 1 }, { headers: { erpToken: 'own' } })
  expect(sent.map(({ url, text }) => [url.replace('http://studio.test', ''), text])).toEqual([
    ['/storeApi/p?storeId=5&type=2&', ''],
    ['/groupOrderSystem/q', '{"empty":""}'],
    ['/kestrow_open_platform/export?a=1&', ''],
  ])
  expect(sent[0]!.headers.get('sign')).toBeNull()
  expect(sent[1]!.headers.get('signcheck')).toBe('1')
  expect(sent[2]!.headers.get('erptoken')).toBe('own')
})

test('what a service calls outdated loads again, once, even if the reload is told the same', async () => {
  reply(0, { msg: '该产品已不在订单中，请刷新后重试' })
  const call = () => storeApi.post('x')
  const reload = vi.fn(call)
  const screen = effectScope()
  screen.run(() => whenOutdated(reload))
  await call()
  await reload.mock.results[0]!.value
  screen.stop()
  await call()
  expect(reload).toHaveBeenCalledOnce()
})

test('every ending of a request is told apart, and the user hears what went wrong', async () => {
  const signInShown = vi.fn()
  onSessionGone(signInShown)
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  const call = (service: Api = storeApi) => service.post('x')

  reply('1', { data: 7 })
  expect(await call()).toMatchObject({ ok: true, data: 7 })
  expect(await call(contentPlatform)).toMatchObject({ ok: true, data: 7 })
  for (const code of [0, 2, undefined]) {
    reply(code)
    expect(await call()).toMatchObject({ ok: false, why: 'refused', msg: '服务器的话' })
  }
  await vi.waitFor(() => expect(document.body.textContent).toContain('服务器的话'))

  reply(1000000)
  expect(await call()).toMatchObject({ why: 'moved' })
  expect(signInShown).toHaveBeenCalledOnce()

  reply(304, { data: 'https://studio.example/new' })
  expect(await call()).toMatchObject({ why: 'moved' })
  reply(304, { data: 'javascript:alert(1)' })
  await call()
  expect(assign.mock.calls).toEqual([['https://studio.example/new']])

  answer = () => new Response('', { status: 404 })
  expect(await call()).toMatchObject({ why: 'refused', status: 404, msg: notOffered }) // it has done nothing
  answer = () => new Response('', { status: 502 })
  expect(await call()).toMatchObject({ why: 'failed', status: 502 })
})

test.each<[unknown, unknown, { lookUp: boolean; save: boolean }]>([
  [1, null, { lookUp: true, save: true }],
  [0, [{ id: 1 }], { lookUp: true, save: false }],
  [undefined, [], { lookUp: true, save: false }],
  [0, [], { lookUp: false, save: false }],
  [0, '您没有权限', { lookUp: false, save: false }],
  [500, { content: [], totalElements: 0 }, { lookUp: true, save: false }],
  [undefined, { id: 1, name: null }, { lookUp: true, save: false }],
  [0, 7, { lookUp: true, save: false }],
  [0, null, { lookUp: false, save: false }],
  [0, '', { lookUp: false, save: false }],
  [0, {}, { lookUp: false, save: false }],
  [0, { id: null, name: '', roles: [], list: null }, { lookUp: false, save: false }],
  [undefined, { list: [] }, { lookUp: true, save: false }],
  [0, { all: 0, mine: 0 }, { lookUp: true, save: false }],
  [1000000, [{ id: 1 }], { lookUp: false, save: false }],
])('under code %j, %j is an answer: %j', async (code, data, isDone) => {
  reply(code, { data })
  const { ok: lookUp } = await storeApi.anyCode.post('x')
  const { ok: save } = await storeApi.post('x')
  expect(await contentPlatform.anyCode.post('x')).toMatchObject({ ok: save })
  expect({ lookUp, save }).toEqual(isDone)
})

test('another way is taken where a service doesn’t know the request, and only there', async () => {
  const call = () =>
    storeApi.get('x', undefined, { otherWay: () => Promise.resolve({ ok: true, data: 'usual', msg: '' }) })
  answer = () => new Response('', { status: 404 })
  expect(await call()).toMatchObject({ data: 'usual' })
  reply(0)
  expect(await call()).toMatchObject({ why: 'refused' })
  await expect.poll(toasts).toEqual(['服务器的话'])
})

test('a save bears a key only where it is kept', async () => {
  const save = (url = 'x') => storeApi.post(url)
  const keeps = { 'Accept-Idempotency-Key': 'true' }
  answer = () => Response.json({ code: 1 }, { headers: keeps })
  await save() // nobody has said so yet
  await save()
  await save('http://elsewhere.test/store')
  expect(sent.map(({ headers }) => headers.has('idempotency-key'))).toEqual([false, true, false])
})

test.each([
  ['<html>请登录 WiFi</html>', 'failed', '无法识别'],
  ['', 'failed', '无法识别'],
  ['null', 'failed', '无法识别'],
  ['{}', 'failed', '无法识别'],
  ['{"code":0}', 'refused', '操作未成功'],
  ['{"code":304,"data":null}', 'refused', '操作未成功'],
])('a reply of %j counts as %s, and the user hears of it', async (body, why, words) => {
  answer = () => new Response(body)
  expect(await openPlatform.get('x')).toMatchObject({ ok: false, why })
  await vi.waitFor(() => expect(document.body.textContent).toContain(words))
})

test('the end of an older session throws nobody out', async () => {
  const signInShown = vi.fn()
  onSessionGone(signInShown)
  answer = () => {
    sessionToken.set('signed in again')
    return Response.json({ code: -3 })
  }
  expect(await storeApi.get('x')).toMatchObject({ why: 'moved' })
  expect(signInShown).not.toHaveBeenCalled()
})

test('a wait ends when the user stops it, or where nobody sees it; a file takes as long as its bytes keep coming', async () => {
  mount({ render: () => null }, { global: { stubs: { transition: false } } }).unmount() // notes tell that they close
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const asked = vi.fn(() => new Promise<Response>(() => {}))
  answer = asked
  const limits = [{}, { quiet: true, timeout: 0 }, { quiet: true }]
  const waits = limits.map((how) => storeApi.get('x', undefined, how))
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(3)) // a busy computer is late with them
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await waits.pop()).toMatchObject({ why: 'failed' })
  const ended = vi.fn()
  for (const wait of waits) void wait.then(ended)
  await vi.advanceTimersByTimeAsync(300_000)
  expect(ended).not.toHaveBeenCalled()
  const escape = () => document.dispatchEvent(new KeyboardEvent('keydown', { code: 'Escape', bubbles: true }))
  const question = ask('继续?')
  await vi.waitFor(() => expect(document.querySelector('.el-message-box')).not.toBeNull())
  escape()
  expect(await question).toBe(false)
  await vi.advanceTimersByTimeAsync(1000)
  expect(ended).not.toHaveBeenCalled()
  expect(notices()).toContain('停止等待')
  escape()
  for (const wait of waits)
    expect(await wait).toMatchObject({ why: 'failed', msg: expect.stringContaining('没有回应') })

  const { readable, writable } = new TransformStream<Uint8Array, Uint8Array>()
  const pieces = writable.getWriter()
  answer = () => new Response(readable)
  const file = crmApi.get<Blob>('export', undefined, { responseType: 'blob' })
  for (let minutes = 0; minutes < 20; minutes += 4) {
    await vi.advanceTimersByTimeAsync(240_000)
    await pieces.write(new Uint8Array(1))
  }
  await pieces.close()
  expect(await file).toMatchObject({ ok: true, data: { size: 5 } })
  expect(notices()).not.toContain('停止等待')
})

test('a service with a lane of its own is reached there, and nothing else is', async () => {
  settings.lanes = { [`${location.origin}/storeApi/`]: 'http://lane.test' }
  onTestFinished(() => void (settings.lanes = {}))
  reply(1)
  await storeApi.get('p', { a: 1 })
  await storeApi.get('http://image.test/storeApi/p')
  expect(sent.map(({ url }) => url)).toEqual(['http://lane.test/storeApi/p?a=1&', 'http://image.test/storeApi/p'])
})

test('a file comes back raw, and what comes in its place is no file', async () => {
  const download = () => crmApi.get<Blob>('export', undefined, { responseType: 'blob' })
  answer = () => new Response('a,b', { headers: { 'Content-Type': 'text/csv' } })
  const file = await download()
  expect(file.ok && (await file.data.text())).toBe('a,b')
  reply(0)
  expect(await download()).toMatchObject({ why: 'refused', msg: '服务器的话' })
  answer = () => new Response('请登录 WiFi', { headers: { 'Content-Type': 'text/html' } })
  expect(await download()).toMatchObject({ why: 'failed' })
})

test('a full local store holds up no request', async () => {
  reply(1, { data: 7 })
  const writing = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError')
  })
  onTestFinished(() => writing.mockRestore())
  expect(await storeApi.post('x')).toMatchObject({ ok: true, data: 7 })
})
