import { allStores, isOperator, storesOf } from '../../common/organisation/access'
import { maskPhones } from '../../common/organisation/phones'
import { inTurn, pastMoment } from '../../customers/demoPeople'
import { ok, route } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'

export const postPage = '/customerPost'

const texts = [
  '第一次自己站起来，爸爸比他还激动。',
  '今天选片，选了两个小时，哪张都舍不得。',
  '百天快乐，我的小橙子。',
  '外婆织的毛衣终于穿上了！',
  '摄影师姐姐太会逗他笑了，谢谢。',
  '下雨天在家翻去年的相册。',
  '会叫妈妈了，录了二十遍。',
  '全家福到货，挂在客厅正中间。',
]
const reports = ['身高 76 厘米，体重 9.8 公斤，长了六颗牙。', '这个月学会了拍手、挥手和假装打电话。']
const nicknames = ['橙子妈', '安安爸爸', '一只小鹿', '糖糖的外婆', '海边的风', '早安小满', '米粒成长记']

export function seedPosts({ collection }: Studio) {
  const customers = collection('stores')
    .all()
    .flatMap(({ id }) => collection('customers').where({ storeId: id }).slice(0, 9))
  for (const [turn, { id }] of customers.entries()) {
    const isReport = turn % 4 === 3
    const contentType = isReport ? 4 : 1
    collection('customerPosts').insert({
      contentId: collection('customerPosts').where({ contentType }).length + 1,
      customerId: id,
      nickname: inTurn(nicknames, turn),
      contentType,
      contentDesc: isReport ? inTurn(reports, turn >> 2) : inTurn(texts, turn),
      pictureNum: isReport ? 1 : (turn * 5) % 10,
      status: turn % 11 === 6 ? 2 : 1,
      createtime: pastMoment(turn - customers.length, inTurn(['08:12', '12:35', '21:48'], turn)),
    })
  }
}

export const postEndpoints = [
  /** Stores find what their own customers publish, the operator everything. */
  route('post', 'quenby/content/list', postPage, (call) => {
    const { collection, body } = call
    const stores = isOperator(call) ? allStores(call) : storesOf(call, call.clerk)
    const rows = collection('customerPosts')
      .all()
      .toReversed()
      .flatMap((stored) => {
        const { id: _, customerId, ...post } = stored
        const customer = collection('customers').find(customerId)
        const store = stores.find((one) => one.id === customer?.storeId)
        return customer && store
          ? { ...post, telephone: customer.mobile, storeName: store.name, userName: post.nickname }
          : []
      })
    const conditions = { storeName: true, userName: true, contentType: true, status: true } as const
    const page = pageOf(filterRows(rows, body, conditions), body, 'list')
    return ok({ ...page, list: maskPhones(call, page.list, 'telephone') })
  }),
]
