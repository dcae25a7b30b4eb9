import { appendFileSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { describe, expect, onTestFinished, test } from 'vitest'
import { DocumentStore } from './documents'
import { ok, route } from './endpoint'
import { Routes } from './routes'

interface Order {
  id: number
  storeId: number
  status: string
}

function threeOrders() {
  const store = new DocumentStore<{ orders: Order }>()
  for (const status of ['open', 'done', 'open']) store.collection('orders').insert({ storeId: 1, status })
  return store
}
const idsOf = (store: DocumentStore<{ orders: Order }>, status: string) =>
  store
    .collection('orders')
    .where({ storeId: 1, status })
    .map(({ id }) => id)

describe('records', () => {
  test('a search follows every write and keeps the order of the records', () => {
    const store = threeOrders()
    const orders = store.collection('orders')
    expect(idsOf(store, 'open')).toEqual([1, 3])
    orders.patch(2, { status: 'open' })
    expect([idsOf(store, 'open'), idsOf(store, 'done')]).toEqual([[1, 2, 3], []])
    orders.sort([3])
    orders.remove(1)
    orders.insert({ storeId: 2, status: 'open' })
    orders.insert({ storeId: 1, status: 'open' })
    expect(idsOf(store, 'open')).toEqual([3, 2, 5])
  })

  test('copies see nothing of what the others write', () => {
    const first = threeOrders()
    const [second, third] = [first.copy(), first.copy()]
    expect(idsOf(second, 'open')).toEqual([1, 3])
    second.collection('orders').patch(1, { status: 'done' })
    first.collection('orders').insert({ storeId: 1, status: 'open' })
    expect([first, second, third].map((store) => idsOf(store, 'open'))).toEqual([[1, 3, 4], [3], [1, 3]])
  })
})

test('what follows the half line of a killed process is kept', () => {
  const folder = mkdtempSync(join(tmpdir(), 'records-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const file = join(folder, 'records.jsonl')
  const open = () => new DocumentStore<{ orders: Order }>(file).collection('orders')
  const statuses = () =>
    open()
      .all()
      .map(({ status }) => status)
  open().insert({ storeId: 1, status: 'open' })
  appendFileSync(file, '["orders",2,{"storeId":1,"sta')
  open().insert({ storeId: 1, status: 'done' })
  expect(statuses()).toEqual(['open', 'done'])
})

test('no number is given twice, not even after the file was compacted and the studio restarted', () => {
  const folder = mkdtempSync(join(tmpdir(), 'records-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const open = () => new DocumentStore<{ orders: Order }>(join(folder, 'records.jsonl'))
  const add = (store: ReturnType<typeof open>) => store.collection('orders').insert({ storeId: 1, status: 'open' }).id
  const first = open()
  const ids = [add(first), add(first)]
  first.collection('orders').remove(...ids)
  open() // compacts the file: most of its lines are over
  expect(open().copy(join(folder, 'copy.jsonl')).collection('orders').lastId).toBe(2)
  expect(add(open())).toBe(3)
})

describe('routes', () => {
  const get = (path: string) => route('get', path, 'everybody', () => ok())

  test('a fixed part goes before one that varies, whichever was declared first', () => {
    const routes = new Routes('storeApi', [get('role/:id'), get('role/list'), get('role/:name/staff')])
    expect(routes.find('GET', '/role/list/')?.endpoint.path).toBe('role/list')
    expect(routes.find('GET', '/role/list/staff')?.params).toEqual({ name: 'list' })
    expect(routes.find('GET', '/role/%E5%BA%97')?.params).toEqual({ id: '店' })
    expect(routes.find('POST', '/role/list')).toBeUndefined()
  })

  test('two endpoints for the same requests stop the start', () => {
    expect(() => new Routes('storeApi', [get('role/:id'), get('/role/:roleId')])).toThrow('role/:roleId')
  })
})
