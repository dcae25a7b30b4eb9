import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pressInBox } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { callApi, savePageSize, loadPageSize, requestCrmApi, requestErpApi, requestOpenPlatform } from '.'
import {
  requestGroupOrderSystem,
  requestMarketingRaw,
  requestOpenPlatformBasic,
  requestOpenPlatformData,
  requestStoreApi,
} from '.'
import { dropEmptyTexts, trimOrderQuery } from './body'
import { onSessionGone } from './replies'
import type { RequestDescriptor, RequestWrapper } from './types'

let sent: { method: string; url: string; headers: Headers; body: string }[]
let answer: ((request: Request) => Response | undefined) | undefined
let studio: ReturnType<typeof usePeers>

beforeEach(() => {
  sent = []
  answer = undefined
  studio = usePeers(async (request) => {
    const { method, url, headers } = request
    sent.push({ method, url: url.replace('http://studio.test', ''), headers, body: await request.clone().text() })
    return answer?.(request)
  })
  signIn(studio.records)
})
afterEach(() => {
  document.body.innerHTML = ''
})

const reply = (code: unknown, more: object = {}) => (answer = () => Response.json({ code, msg: '服务器的话', ...more }))

test('the peers accept what the page signs and refuse anything else', async () => {
  expect(await savePageSize('/#/orderManage', 50)).toMatchObject({ ok: true })
  expect(await loadPageSize('/#/orderManage')).toMatchObject({ data: 50 })
  expect(await loadPageSize('/#/other')).toMatchObject({ data: -1 })
  expect(sent[1]!.url).toContain('routePath=%2F%23%2ForderManage&')

  const forged = await studio.app.request('/erpApi/clerk/page/num/config/config/change', {
    method: 'POST',
    body: JSON.stringify({ tableCount: 1 }),
    headers: { erpToken: sent[0]!.headers.get('erptoken')!, sign: sent[0]!.headers.get('sign')!, signCheck: '1' },
  })
  expect(await forged.json()).toMatchObject({ code: 0, msg: '签名校验失败' })
})

test('bodies lose their empty texts at every depth, lists keep their length', () => {
  const body = { a: '', b: { c: '', d: 0 }, e: ['', '名'], f: null, g: ' ', h: {}, i: [] }
  expect(dropEmptyTexts(body)).toEqual({ b: { d: 0 }, e: [null, '名'], f: null, g: ' ', h: {}, i: [] })
  expect(trimOrderQuery({ queryParams: `'/A/1\\'`, page: 1 })).toEqual({ queryParams: 'A/1', page: 1 })
  expect(() => trimOrderQuery({ queryParams: 5 })).toThrow()
})

test('addresses, queries and headers go out as the services read them', async () => {
  reply(1)
  await requestStoreApi({ url: '/p', getData: { storeId: 5, type: 2 } })
  await requestGroupOrderSystem({ url: 'q', method: 'post', data: { empty: '' } })
  await requestMarketingRaw({ url: 'export', method: 'GET', data: { a: 1 }, headers: { erpToken: 'own' } })
  expect(sent.map(({ url, body }) => [url, body])).toEqual([
    ['/storeApi/p?storeId=5&type=2&', ''],
    ['/groupOrderSystem/q', '{"empty":""}'],
    ['/kestrow_open_platform/export?a=1&', ''],
  ])
  expect(sent[0]!.headers.get('sign')).toBeNull()
  expect(sent[1]!.headers.get('signcheck')).toBe('1')
  expect(sent[2]!.headers.get('erptoken')).toBe('own')
})

test('each family asks before its own kinds of delete', async () => {
  reply(1)
  const families: [RequestWrapper, Partial<RequestDescriptor>, boolean][] = [
    [requestStoreApi, { method: 'DELETE', url: '/product/delete/1' }, true],
    [requestStoreApi, { method: 'delete', url: '/product/delete/1' }, false],
    [requestOpenPlatformBasic, { method: 'delete', url: '/product/delete/1' }, true],
    [requestOpenPlatformData, { method: 'delete', url: 'x' }, false],
  ]
  for (const [wrapper, request, asks] of families) {
    sent = []
    const result = wrapper(request as RequestDescriptor)
    if (asks) await pressInBox('取消')
    if (asks) expect(await result).toEqual({})
    else await result
    expect(sent).toHaveLength(asks ? 0 : 1)
  }
})

test('every ending of a request is told apart, and the user hears what went wrong', async () => {
  const signInShown = vi.fn()
  onSessionGone(signInShown)
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  const call = (wrapper: RequestWrapper = requestStoreApi) => callApi(wrapper, { url: 'x', method: 'post' })

  reply('1', { data: 7 })
  expect(await call()).toMatchObject({ ok: true, data: 7 })
  expect(await call(requestOpenPlatformData)).toMatchObject({ ok: true, data: 7 })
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
  expect(await call()).toMatchObject({ why: 'failed', status: 404 })
  await expect(requestErpApi({ url: 'x' })).rejects.toMatchObject({ response: { status: 404 } })
})

test('an unlisted code reaches `fn` and never completes the wrapper', async () => {
  reply(2)
  const fn = vi.fn()
  const completed = vi.fn()
  void requestOpenPlatform({ url: 'x', fn }).then(completed, completed)
  await vi.waitFor(() => expect(fn).toHaveBeenCalledWith(expect.objectContaining({ code: 2 })))
  await flushPromises()
  expect(completed).not.toHaveBeenCalled()
})

test('the mask over an image-server check goes with the reply, also when nothing completes', async () => {
  for (const end of [() => Response.json({ code: 99 }), () => new Response('', { status: 500 })]) {
    answer = () => {
      expect(document.querySelector('.checkServerLoading')?.textContent).toContain('服务器检测中...')
      return end()
    }
    await requestErpApi.settle({ url: 'http://image.test/img/checkServer' })
    await vi.waitFor(() => expect(document.querySelector('.checkServerLoading')).toBeNull())
  }
})

test('a file comes back raw', async () => {
  answer = () => new Response('a,b', { headers: { 'Content-Type': 'text/csv' } })
  const file = (await requestCrmApi({ url: 'export', responseType: 'blob' })) as unknown as Blob
  expect(await file.text()).toBe('a,b')
})
