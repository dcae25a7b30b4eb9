import { read, utils } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { registers } from '.'
import { askStudio } from '../../../test/askStudio'
import type { Service } from '../../common/area'

const manager = 1
const operator = 3
const addresses: Partial<Record<Service, string>> = {
  storeApi: '/storeApi',
  erpApi: '/erpApi',
  openPlatform: '/kestrow_open_platform',
}

test('whoever leads a store gets nothing from the operator’s registers', async () => {
  const { ask } = askStudio()
  const requests = Object.entries(registers.endpoints!).flatMap(([service, endpoints]) =>
    endpoints.map(({ method, path }) => `${method} ${addresses[service as Service]}/${path.replace(':id', '1')}`),
  )
  for (const request of requests) {
    const { code, msg, data } = await ask(manager, request, request.startsWith('post') ? { id: 1 } : undefined)
    expect([request, code, msg, data]).toEqual([request, 0, '您没有权限进行此操作，请联系店长', null])
  }
})

test('an export holds what was searched for, in words and without access codes', async () => {
  const { ask, services, records } = askStudio()
  async function linesOf(request: string, body: object) {
    const { data } = await ask(operator, `post /erpApi/${request}`, body)
    const [, , , file = ''] = String(data).split('/')
    const { Sheets } = read(await services.files.serve(file).arrayBuffer())
    return utils.sheet_to_json<Record<string, unknown>>(Object.values(Sheets)[0]!)
  }
  const [server] = records
    .collection('imageServers')
    .all()
    .filter(({ setup }) => setup.remoteCode)
  const { remoteAccount: searchText, remoteCode } = server!.setup
  const servers = await linesOf('imgServerMonitor/exportServerStores', { searchText })
  expect(servers).toMatchObject([{ 门店: records.collection('stores').find(server!.id)!.name }])
  expect(JSON.stringify(servers)).not.toContain(remoteCode)
  const problems = await linesOf('feedback/exportList', { status: '4', pageSize: 1 })
  expect(problems).toMatchObject([{ 类型: '需求', 状态: '暂不做' }])
})

type Log = { content: Record<string, string | number>[]; totalElements: number }

test('the call log tells who called what, and keeps passwords, codes and tokens to itself', async () => {
  const { ask } = askStudio()
  await ask(manager, 'post /storeApi/user/login', { username: '13800000001', password: 'hidden1', code: 'hidden2' })
  await ask(manager, 'get /storeApi/user/wxLogin?code=hidden3&loginType=0')
  await ask(manager, 'post /erpApi/sorvane/operLog/insertLog', {
    content: 'see https://a.example/?token=hidden4',
    lines: Array.from({ length: 500 }, () => ({ remotePassword: 'hidden5', name: '长' })),
  })
  const read = async (body: object) => (await ask(operator, 'post sysLog/fingByParams', body)).data as Log
  const { content, totalElements } = await read({ searchParam: '湖滨' })
  expect(JSON.stringify(content)).not.toContain('hidden')
  expect(content.map(({ method }) => method)).toEqual([
    '/erpApi/sorvane/operLog/insertLog',
    '/storeApi/user/wxLogin',
    '/storeApi/user/login',
  ])
  expect(content.at(-1)).toMatchObject({ storeName: '晨光儿童摄影湖滨店', userName: '周慧敏' })
  expect(content.at(-1)!.params).toContain('13800000001')
  expect(String(content[0]!.params).length).toBeLessThanOrEqual(1000)
  expect(totalElements).toBe(3)
  expect((await read({ method: 'user/login' })).totalElements).toBe(1)
})

test('a search through 20,000 calls puts only those into words that it shows', async () => {
  const { ask, services } = askStudio()
  const caller = { clerk: { name: '周慧敏' }, store: { name: '晨光儿童摄影湖滨店' } } as never
  let timesRead = 0
  const start = { valueOf: () => ++timesRead } as never
  for (let turn = 0; turn < 50_000; turn++)
    services.callLog.note({ caller, method: `/storeApi/call/${turn}`, params: '{}', ip: '', start })
  for (const pageSize of [10, 20_000]) {
    timesRead = 0
    const search = { searchParam: '周慧敏', method: 'call', pageSize }
    const { data } = await ask(operator, 'post sysLog/fingByParams', search)
    expect(data).toMatchObject({ totalElements: 20_000, content: { length: pageSize } })
    expect(timesRead).toBe(2 * pageSize) // for when a call came, and how long it took
  }
})
