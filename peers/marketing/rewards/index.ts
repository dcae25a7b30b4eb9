import { activityStates } from '../../../facts/marketing'
import type { Area } from '../../common/area'
import { activitiesOf, activityStatusOf } from '../../common/marketing/activities'
import { tiersOf } from '../../common/marketing/giveRewards'
import { own } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { shareWithKinds } from '../../common/sharing'
import { avatar } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { goodsEditors, rewardGoodsPages } from '../menu'
import { goodRow } from './records'

const refused = (msg: string) => refuse(msg, { code: 10 })
const gone = refused('该商品不存在或已删除')

function saveGood(call: Call) {
  const goods = call.collection('rewardGoods')
  const { id, ...form } = saveForm(call.body, { id: '' as unknown, name: '', url: '', productCount: '' as unknown })
  const stored = own(call, 'rewardGoods', id)
  if (id && !stored) return gone
  const productCount = Number(form.productCount)
  if (!form.name || !form.url || form.productCount === '') return refused('请补全商品信息')
  if (!Number.isInteger(productCount) || productCount < 0) return refused('商品数量只能是整数')
  const { receiveCount } = stored ? goodRow(call, stored) : { receiveCount: 0 }
  if (productCount < receiveCount) return refused(`该商品已领取 ${receiveCount} 件，数量不能更少`)
  const fields = { name: form.name, url: form.url, productCount }
  if (stored) goods.patch(stored.id, fields)
  else goods.insert({ ...fields, storeId: call.store.id, originStoreId: call.store.id, createDate: momentText() })
  return ok()
}

function deleteGood(call: Call) {
  const good = own(call, 'rewardGoods', call.query.id)
  if (!good) return gone
  const isOffered = activitiesOf(call, call.store.id).find(
    (activity) =>
      activityStatusOf(activity) !== activityStates.over &&
      tiersOf(activity).some(({ goods }) => goods.includes(good.id)),
  )
  if (isOffered) return refused(`活动“${isOffered.shareTitle}”正在使用该商品，不能删除`)
  const waiting = call.collection('rewardClaims').where({ productId: good.id, receiveTime: '' })
  if (waiting.length) return refused(`还有 ${waiting.length} 位顾客没有领取该商品，不能删除`)
  const claims = call.collection('rewardClaims')
  for (const { id } of claims.where({ productId: good.id })) claims.patch(id, { productName: good.name })
  call.collection('rewardGoods').remove(good.id)
  return ok()
}

/** A good of the user's store that was handed over to somebody. */
function receivedClaim(call: Call, id: unknown) {
  const claim = call.collection('rewardClaims').find(id)
  return claim?.receiveTime && own(call, 'signUps', claim.signUpId) ? claim : undefined
}

/** Each store gets a number of its own. */
type SentShare = { storeKinds?: number[]; goods?: { id: number; productCount: number }[] }

const goodsEndpoints = [
  route<{ name?: string; ids?: unknown[] }>('post', 'jia/friend/product/productList', rewardGoodsPages, (call) => {
    const goods = call.collection('rewardGoods').where({ storeId: call.store.id }).toReversed()
    const found = filterRows(goods, call.body, {
      name: ({ name }, exact: string) => name === exact,
      ids: 'id',
    })
    return ok(
      pageOf(
        found.map((good) => goodRow(call, good)),
        call.body,
        'list',
      ),
    )
  }),
  route('get', 'jia/friend/product/productNameList', rewardGoodsPages, ({ collection, store }) => {
    const names = new Set(
      collection('rewardGoods')
        .where({ storeId: store.id })
        .map(({ name }) => name),
    )
    return ok([...names].map((name) => ({ name })))
  }),
  route('post', 'jia/friend/product/addProduct', goodsEditors, saveGood),
  route<SentShare>('post', 'jia/friend/product/share', goodsEditors, (call) => {
    const { storeKinds, goods: sent = [] } = call.body
    const goods = sent.flatMap(({ id, productCount }) => {
      const good = own(call, 'rewardGoods', id)
      return good ? { ...good, productCount: Number(productCount) || 0 } : []
    })
    return ok(
      shareWithKinds(call, storeKinds, goods, ({ name, url, productCount, originStoreId }, { id: storeId }) => {
        if (!productCount) return `请输入商品数量：${name}`
        if (call.collection('rewardGoods').where({ storeId, name }).length) return `门店已存在该商品：${name}`
        call
          .collection('rewardGoods')
          .insert({ name, url, productCount, storeId, originStoreId, createDate: momentText() })
      }),
    )
  }),
  route('get', 'jia/friend/product/deleteProduct', goodsEditors, deleteGood),
  route('get', 'jia/friend/product/receiveList', rewardGoodsPages, (call) => {
    const { collection, query } = call
    const good = own(call, 'rewardGoods', query.id)
    const claims = good ? collection('rewardClaims').where({ productId: good.id }) : []
    const rows = claims
      .filter(({ receiveTime }) => receiveTime)
      .toSorted((one, other) => other.receiveTime.localeCompare(one.receiveTime))
      .map(({ id, signUpId, receiveTime, clerkId }) => {
        const { name = '', phone = '' } = collection('signUps').find(signUpId) ?? {}
        const clerkName = collection('clerks').find(clerkId)?.name ?? ''
        const mobile = phoneFor(call, phone)
        return { id, headUrl: avatar(name), nickName: name, name, mobile, createDate: receiveTime, clerkName }
      })
    return ok(pageOf(rows, query, 'list'))
  }),
  // the customer has it still to come
  route('get', 'jia/friend/product/deleteReceiveById', goodsEditors, (call) => {
    const claim = receivedClaim(call, call.query.id)
    if (!claim) return refused('该领取记录不存在或已删除')
    call.collection('rewardClaims').patch(claim.id, { receiveTime: '', clerkId: 0 })
    return ok()
  }),
]

/** The goods for inviting friends. */
export const rewardGoods: Area = {
  name: 'rewardGoods',
  endpoints: { marketing: goodsEndpoints },
}
