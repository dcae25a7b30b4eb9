import { expect, test } from 'vitest'
import { replyFields } from '@/common/replyFields'
import { readReply } from '@/core/request/readReply'
import { askStudio } from '@test/askStudio'
import type { Service } from '../peers/common/area'
import { demoAccounts } from '../peers/common/organisation/records'
import { routes, services } from '../peers/services'

const takesFiles = ['uploads', 'marketingUploads', 'imageServer']
const families = Object.entries(services).flatMap(([name, { address }]) =>
  takesFiles.includes(name) ? [] : [[`${address}/`, routes[name as Service]] as const],
)
/** Endpoints that only answer, by their names; the open platform answers for other services too. */
const isRead = (address: string, path: string) =>
  /(get|list|find|search|load|detail|select|info|query|total|count|dict)[^/]*(\/:\w+)?$/i.test(path) &&
  !(address === '/kestrow_open_platform/' && /^\/?(order|crm|sorvane)\//.test(path))

/** Every field changed by reading, as "path name". */
function changesIn(sent: unknown, read: unknown, name: string): string[] {
  if (!sent || typeof sent !== 'object') return sent === read ? [] : [name]
  const [before, after] = [sent, read] as Record<string, unknown>[]
  return Object.keys(before!).flatMap((field) =>
    changesIn(before![field], after![field], Array.isArray(sent) ? name : field),
  )
}

/**
 * Whoever adds to this list has a look at the screen: a form that compares the field, or offers its codes as texts, asks
 * for it by `fields`.
 */
test('almost all that the services send stands in the form in which the page reads it', async () => {
  const { ask, records } = askStudio()
  const changed = new Set<string>()
  let answers = 0
  for (const { account, role } of demoAccounts) {
    if (role === '前台') continue
    const { id: clerkId, storeId } = records.collection('clerks').where({ account })[0]!
    const [order] = records.collection('orders').where({ storeId })
    const page = { pageNumber: 1, pageNum: 1, pageSize: 30, page: 1, limit: 30, columnType: 1, dictType: 1, growNum: 1 }
    const query = { ...page, id: 1, storeId, orderId: order?.id ?? 1, customerId: order?.customerId ?? 1 }
    const fields = { ...query, storeIds: [storeId], storeGroupIds: [storeId] }
    const text = new URLSearchParams(Object.entries(query).map(([name, value]) => [name, String(value)]))
    for (const [address, { endpoints }] of families) {
      for (const { method, path } of endpoints.filter((endpoint) => isRead(address, endpoint.path))) {
        const url = address + path.replace(/^\//, '').replaceAll(/:\w+/g, '1')
        const request = ask(clerkId, `${method} ${url}?${text}`, method === 'get' ? undefined : fields)
        const reply = await request.catch(() => ({ data: null }))
        if (reply.data) answers++
        const read = structuredClone(reply)
        readReply(read, replyFields)
        for (const name of changesIn(reply, read, '')) changed.add(`${path} ${name}`)
      }
    }
  }
  expect(answers).toBeGreaterThan(500)
  expect([...changed].toSorted()).toMatchInlineSnapshot(`
    [
      "product/getList productPrice",
      "product/getList purchasePrice",
      "product/getProductInfo/:id productPrice",
      "product/getProductInfo/:id purchasePrice",
      "product/whitelist/list type",
      "sorvane/money/bank/list type",
      "sorvane/operLog/getOperLogList growNum",
      "sorvane/selectedFilm/getPickOrderTrades payeeId",
      "studio/app/push/list roleId",
      "studio/course/findById/:id status",
      "studio/course/list status",
      "studio/discover/detail/:id status",
      "studio/discover/list status",
      "studio/fodderIntegralRule/findById/:id total",
      "studio/fodderIntegralRule/findList total",
      "studio/version/info/:id status",
      "studio/version/info/:id type",
      "studio/version/list status",
      "studio/version/list type",
      "studio/video/detail/:id status",
      "studio/video/list status",
    ]
  `)
})
