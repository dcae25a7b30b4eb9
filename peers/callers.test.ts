import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { upgradeInProcess } from '../test/socket'
import { createPeers } from './app'
import { areas } from './areas'
import type { Service } from './common/area'
import { blankClerk, type Clerk } from './common/organisation/records'
import { Collection, type Document } from './kernel/documents'
import type { Endpoint } from './kernel/endpoint'
import { routes, services } from './services'

const signingText = 'test-signing'
const addresses = Object.fromEntries(
  Object.entries(services).map(([name, { address }]) => [name, `${address}/`]),
) as Record<Service, string>
const at = (service: string, endpoints: Endpoint[]) =>
  endpoints.map((endpoint) => ({ ...endpoint, path: addresses[service as Service] + endpoint.path.replace(/^\//, '') }))
/** Every endpoint by its own address. */
const endpoints = areas.flatMap(({ name: area, endpoints: all = {} }) =>
  Object.entries(all).flatMap(([service, own]) => at(service, own).map((endpoint) => ({ ...endpoint, area }))),
)
/** By all addresses: the open platform forwards to other services. */
const everyWay = Object.entries(routes).flatMap(([service, all]) => at(service, all.endpoints))

type Fields = Record<string, unknown>

function openStudio() {
  const { app, imageServerApp, records } = createPeers({ signingText, upgradeWebSocket: upgradeInProcess })
  const { collection } = records
  const rights = collection('menuEntries')
    .all()
    .flatMap(({ id, isOperators }) => (isOperators ? [] : id))

  /** Someone who leads no store. */
  function signIn(storeId: number, granted: number[], more: Partial<Clerk> = {}) {
    const clerk = collection('clerks').insert({
      ...blankClerk,
      storeId,
      granted,
      roleIds: [],
      name: '新人',
      account: '13900000000',
      createTime: '',
      ...more,
    })
    collection('sessions').insert({ token: 'theirs', clerkId: clerk.id, storeId })
  }

  async function ask({ method, path, streams }: Endpoint, fields: Fields = {}) {
    const body = method === 'get' ? undefined : JSON.stringify(fields)
    const query = Object.entries(fields).flatMap(([name, value]) =>
      typeof value === 'object' ? [] : `${name}=${value}`,
    )
    const url = path.replaceAll(/:(\w+)/g, (_, name: string) => String(fields[name] ?? 1))
    const sign = createHash('md5')
      .update(`${streams ? '{}' : body}${signingText}`)
      .digest('hex')
    const server = Object.values(addresses).some((address) => address !== '/' && path.startsWith(address))
      ? app
      : imageServerApp
    const response = await server.request(`${url}?${query.join('&')}`, {
      method: method.toUpperCase(),
      headers: { erptoken: 'theirs', signcheck: '1', sign },
      body,
    })
    return response.text()
  }
  const phonesOf = (storeId: number) =>
    collection('customers')
      .where({ storeId })
      .flatMap(({ mobile }) => mobile || [])
  return { app, collection, rights, phonesOf, signIn, ask }
}

// the requests are no sound forms, and nothing is built that a release could hold
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test('nobody gets an answer without a sign-in, but where that is meant', async () => {
  const studio = openStudio()
  const open: string[] = []
  for (const one of everyWay)
    if (!(await studio.ask(one)).includes('登录已失效')) open.push(one.path.replace(/[\d.]+(?=\.zip)/, 'VERSION'))
  expect(open.toSorted()).toMatchInlineSnapshot(`
    [
      "/img/packages/:key/:name",
      "/img/pushYun",
      "/kestrow_open_platform/crm/channel/entry/:id",
      "/kestrow_open_platform/crm/channel/entry/:id",
      "/kestrow_open_platform/crm/goldDataForm/submit/:key",
      "/kestrow_open_platform/demo/chat/agents",
      "/kestrow_open_platform/demo/chat/staff",
      "/kestrow_open_platform/demo/maps",
      "/kestrow_open_platform/demo/printService",
      "/kestrow_open_platform/demo/printService",
      "/kestrow_open_platform/demo/printService/installer",
      "/kestrow_open_platform/demo/prints",
      "/kestrow_open_platform/demo/prints",
      "/kestrow_open_platform/demo/qr/:service",
      "/kestrow_open_platform/demo/qrReturn",
      "/kestrow_open_platform/demo/site/markettest/:name",
      "/kestrow_open_platform/demo/site/upload/excel-template/:name",
      "/kestrow_open_platform/demo/site/upload/member-template/:name",
      "/kestrow_open_platform/releases/VERSION.zip",
      "/kestrow_open_platform/silence/:seconds",
      "/kestrow_open_platform/sorvane/AreaInfo/List",
      "/kestrow_open_platform/sorvane/file/download/:name/:savedAs",
      "/kestrow_open_platform/sorvane/sms/sendMessage",
      "/kestrow_open_platform/sorvane/store/addFreeStore",
      "/kestrow_open_platform/sorvane_manage_micro/",
      "/kestrow_open_platform/university/media/upload/download",
      "/kestrow_open_platform/user/forgetPassword",
      "/kestrow_open_platform/user/getLastStore",
      "/kestrow_open_platform/user/getNewElectronVersion",
      "/kestrow_open_platform/user/login",
      "/kestrow_open_platform/user/wxLogin",
      "/storeApi/demo/qr/:service",
      "/storeApi/demo/qrReturn",
      "/storeApi/releases/VERSION.zip",
      "/storeApi/sorvane/AreaInfo/List",
      "/storeApi/sorvane/sms/sendMessage",
      "/storeApi/sorvane/store/addFreeStore",
      "/storeApi/sorvane_manage_micro/",
      "/storeApi/user/forgetPassword",
      "/storeApi/user/getLastStore",
      "/storeApi/user/getNewElectronVersion",
      "/storeApi/user/login",
      "/storeApi/user/wxLogin",
      "/uploadFile/silence/:seconds",
    ]
  `)
})

test('whoever has no rights gets only what everybody may have, and no phone of a customer', async () => {
  const studio = openStudio()
  studio.signIn(1, [])
  const phones = studio.phonesOf(1)
  const told: string[] = []
  // signing out would end the session of all that follow
  for (const one of everyWay.filter(({ path }) => !path.endsWith('/user/logout'))) {
    const reply = await studio.ask(one, { pageSize: 1000 })
    const isForAll = ['everybody', 'open'].includes(String(one.callers))
    expect([one.path, reply.includes('您没有权限进行此操作')]).toEqual([one.path, !isForAll])
    if (phones.some((phone) => reply.includes(phone))) told.push(one.path)
  }
  expect(told).toEqual([])
})

function openWithoutPhones() {
  const studio = openStudio()
  studio.signIn(1, studio.rights, { isRead: 0 })
  // the customers' own screens leave it to the store
  studio.collection('crmSetups').upsert({ id: 1 }, { ...studio.collection('crmSetups').find(1)!, isMobileHidden: 1 })
  return studio
}

test('no list shows phones to staff who may not read them', async () => {
  const studio = openWithoutPhones()
  const phones = studio.phonesOf(1)
  const told: string[] = []
  for (const one of endpoints.filter(({ path }) => !path.endsWith('/user/logout'))) {
    const reply = await studio.ask(one, { pageSize: 1000 })
    if (phones.some((phone) => reply.includes(phone))) told.push(one.path)
  }
  expect(told).toEqual([])
})

test('nor does a single record', async () => {
  const studio = openWithoutPhones()
  const { id: orderId, customerId } = studio.collection('orders').where({ storeId: 1 })[3]!
  const { mobile, spousePhone } = studio.collection('customers').patch(customerId, { spousePhone: '13900004444' })!
  const told: string[] = []
  // what changes records would leave the later ones nothing to tell
  for (const one of endpoints.filter(({ path }) => /\b(get|find|select|info|detail|new)\w*(\/:\w+)*$/i.test(path)))
    for (const id of [orderId, customerId]) {
      const reply = await studio.ask(one, { id, orderId, growNum: 1, customerId, status: '2', pageSize: 50 })
      if (reply.includes(mobile) || reply.includes(spousePhone)) told.push(one.path)
    }
  expect(told).toEqual([])
})

const sources = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .filter((file) => /(?<!\.test)\.ts$/.test(file))
  .map((file) => ({ folder: file.split('/', 1)[0]!, text: readFileSync(join(import.meta.dirname, file), 'utf8') }))
const namesLike = (pattern: RegExp, within = sources) => [
  ...new Set(within.flatMap(({ text }) => text.match(pattern) ?? [])),
]
/** By these names requests tell which records they are about. */
const idNames = namesLike(/\b(id|ids|[a-z]\w*(Id|Ids))\b/g)
/** By area: with all names of the studio each request would be a megabyte long. */
const listNames = Object.fromEntries(
  areas.map(({ name }) => {
    const folder = sources.find(({ text }) => text.includes(`name: '${name}'`))!.folder
    const near = sources.filter((source) => [folder, 'common'].includes(source.folder))
    return [name, [...namesLike(/\b[a-z]\w*List\b/g, near), 'orders']]
  }),
)
const formNames = ['order', 'orderInfo', 'photoArrange', 'orderArrangeControl']

/** Ids from here on are nobody's. */
const unknown = 7_000_000

type Row = Document & Partial<Record<'storeId' | 'orderId' | 'customerId', number>>

/** A card pays in all stores of its group. */
const ofAllStores = [
  '/erpApi/sorvane/membership/selectMember',
  '/erpApi/sorvane/membership/detail/:id',
  // whoever plans for one store plans for all of its group
  '/erpApi/sorvane/photoControl/delStoreSchedule', // refused where guests are booked
  '/erpApi/sorvane/photoControl/deleteDayControlById',
  '/erpApi/sorvane/photoControl/saveStoreScheduleSetting',
]

test('all rights in one store change nothing in another, and tell no phone of its customers', async () => {
  // running tasks stand still
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  let looked: (rows: Collection<Row>, id: unknown) => void = () => {}
  let wrote: (before: Row | undefined, after: Row | null) => void = () => {}
  const { find, restore } = Collection.prototype
  vi.spyOn(Collection.prototype, 'find').mockImplementation(function (this: Collection<Row>, id) {
    looked(this, id)
    return find.call(this, id)
  })
  vi.spyOn(Collection.prototype, 'restore').mockImplementation(function (this: Collection<Row>, id, document) {
    wrote(find.call(this, id) as Row | undefined, document)
    restore.call(this, id, document)
  })

  const { collection: first } = openStudio()
  /** No other store has a part in it. */
  function isElsewhere(orderId: number) {
    const parts = (['rounds', 'arrangements', 'appointments'] as const).flatMap((kind): object[] =>
      first(kind).where({ orderId }),
    )
    const stores = JSON.stringify(parts).matchAll(/"\w*[sS]toreId":(\d+)/g)
    return [...stores].every(([, id]) => Number(id) === 1)
  }
  const order = first('orders')
    .where({ storeId: 1 })
    .find(({ id }) => isElsewhere(id))!

  const reached = new Set<string>()
  for (const endpoint of endpoints) {
    // the other names stand for records that don't exist, until a look-up has told which kind is meant
    const known = new Map([
      ['orderId', order.id],
      ['customerId', order.customerId],
      ['storeId', 1],
    ])
    for (let isNew = true; isNew;) {
      isNew = false
      const { app, collection, rights, phonesOf, signIn, ask } = openStudio()
      signIn(2, rights)
      await app.request('/')

      const storeOf = ({ storeId, orderId, customerId }: Row): number | undefined => {
        const above = orderId ? collection('orders').find(orderId) : collection('customers').find(customerId)
        return storeId ?? (above && storeOf(above))
      }
      looked = (rows, id) => {
        const name = idNames[Number(id) - unknown]
        if (!name || known.has(name)) return
        const theirs = rows.all().filter((row) => storeOf(row) === 1)
        const meant =
          theirs.find((row) => row === order || row.orderId === order.id) ??
          theirs.find(({ orderId }) => !orderId || isElsewhere(orderId))
        if (!meant) return
        known.set(name, meant.id)
        isNew = true
      }
      wrote = (...records) => {
        if (records.some((record) => record && storeOf(record) === 1)) reached.add(endpoint.path)
      }
      const ids = idNames.map((name, place) => {
        const id = known.get(name) ?? unknown + place
        return [name, /ids$/i.test(name) ? [id] : id]
      })
      const flat = { ...Object.fromEntries(ids), growNum: 1, type: 1, status: 1 }
      const forms = formNames.map((name) => [name, flat])
      const lists = listNames[endpoint.area]!.map((name) => [name, [flat]])
      const reply = await ask(endpoint, { ...flat, ...Object.fromEntries([...forms, ...lists]) })
      looked = wrote = () => {}
      if (phonesOf(1).some((phone) => reply.includes(phone))) reached.add(endpoint.path)
    }
  }
  expect([...reached].filter((path) => !ofAllStores.includes(path))).toEqual([])
}, 360_000)
