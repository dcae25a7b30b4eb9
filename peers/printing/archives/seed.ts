import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { insertArchive, type Archive } from './records'

const day = 24 * 60
const few = { photos: 12, kilobytes: 40 }

/** Of which of the store's orders, how many minutes ago, and what is special about it. */
const archives: [order: number, age: number, fields: Partial<Archive> & { type: string }][] = [
  [0, 1, { type: '设计片', packingTime: 20_000 }],
  [1, 12, { type: '原片', demo: { photos: 48, kilobytes: 512 }, bytesPerSecond: 1024 * 1024, exportFolder: 1 }],
  [2, 45, { type: '精修片' }],
  [2, 130, { type: '精修片', demo: { photos: 8, kilobytes: 60 } }],
  [3, day, { type: '初修片', demo: { ...few, hasGbkNames: true } }],
  [4, 2 * day, { type: '选片', demo: { ...few, isDamaged: true } }],
  [5, 5 * day, { type: '原片', isGone: true }],
  [6, 20 * day, { type: '精修片' }],
]

/** Each store's manager has exported one archive of every sort, and two colleagues one each. */
export function seedArchives(studio: Studio) {
  const { collection } = studio
  for (const { id: storeId } of collection('stores').all()) {
    const orders = collection('orders').where({ storeId })
    const [manager, ...others] = collection('clerks').where({ storeId })
    if (!orders.length || !manager) continue

    function add(clerkId: number, [place, age, fields]: (typeof archives)[number]) {
      const { orderNum, customerId } = orders[place % orders.length]!
      const { name, mobile } = collection('customers').find(customerId)!
      const usual = { storeId, clerkId, exportFolder: 0, demo: few, keywords: [orderNum, name, mobile] }
      const zipName = `${orderNum}-${name}-${fields.type}.zip`
      insertArchive(studio, { ...usual, zipName, createTime: minutesAgo(age), ...fields })
    }
    for (const sort of archives) add(manager.id, sort)
    for (const [turn, { id }] of others.slice(0, 2).entries()) add(id, [7 + turn, 200 + turn * day, { type: '选片' }])
  }
}
