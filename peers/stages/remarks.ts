import { stageStates } from '../../facts/orders'
import { orderPages } from '../common/callers'
import { findOrder, orderGone } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { addRemark, type StageRemark } from '../common/stages/remarks'
import { colleague } from '../customers/demoPeople'
import { picture } from '../demo-files'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import type { Studio } from '../kernel/records'

const steps: Record<string, string> = {
  1: '拍照',
  2: '初修',
  3: '选片',
  4: '精修',
  5: '设计',
  6: '发片取件',
  7: '订单管理',
  14: '数码设计',
  17: '生产流程',
}

const pickupStep = '6'

/** A page of an order's remarks, the newest first: all, or those of one step. */
function remarksReply(call: Call<unknown>, query: { orderId?: unknown }, status?: string) {
  const order = findOrder(call, query.orderId)
  if (!order) return orderGone
  const rows = call
    .collection('stageRemarks')
    .where({ orderId: order.id, ...(status !== undefined && { status }) })
    .toSorted((one, other) => other.id - one.id)
    .map((remark) => ({
      ...remark,
      operateName: call.collection('clerks').find(remark.clerkId)?.name ?? '',
      operateStep: steps[remark.status] ?? '摄控',
      time: remark.createTime,
    }))
  return ok(pageOf(rows, query))
}

function insertRemark(call: Call<Partial<StageRemark>>) {
  const { orderId, content = '', imgUrl = '' } = call.body
  if (!findOrder(call, orderId)) return orderGone
  if (!content) return refuse('备注信息不能为空')
  if (content.length > 300) return refuse('备注最多300字')
  if (imgUrl.split(',').length > 9) return refuse('备注图片最多9张')
  addRemark(call, call.body)
  return ok(null, '备注成功')
}

/** Every fourth round that is retouched has been written about. */
export function seedRemarks(studio: Studio) {
  const rounds = studio.collection('rounds')
  const remarks = studio.collection('stageRemarks')
  for (const round of rounds.all()) {
    const { status, finished: createTime, clerks, storeId } = round.stages.beginner
    if (round.id % 4 || status !== stageStates.done || storeId !== 1) continue
    const written = { ...keyOf(round), createTime, imgUrl: '' }
    const photographer = colleague(studio, storeId, '摄影师', round.id).clerkId
    const imgUrl = picture('camera', '参考色调')
    remarks.insert({
      ...written,
      status: '1',
      clerkId: photographer,
      content: '客人喜欢抓拍的几张，色调照这张来',
      imgUrl,
    })
    remarks.insert({
      ...written,
      status: '2',
      clerkId: clerks[0]?.clerkId ?? photographer,
      content: '已统一调亮，闭眼的已剔除',
    })
  }
}

export const remarkEndpoints = [
  route('post', 'sorvane/remark/getRemarks', orderPages, (call) => remarksReply(call, call.body)),
  route('post', 'sorvane/erpOrder/getRemarks', orderPages, (call) => remarksReply(call, call.body)),
  route('post', 'sorvane/remark/insertRemark', orderPages, insertRemark),
  route<Partial<StageRemark>>('post', 'sorvane/hairpiece/insertRemark', orderPages, (call) =>
    insertRemark({ ...call, body: { ...call.body, status: pickupStep } }),
  ),
  // as the service spells them
  route('get', 'sorvane/remak/selectReamrk', orderPages, (call) => remarksReply(call, call.query, call.query.status)),
  route('post', 'sorvane/remak/insertremak', orderPages, insertRemark),
  route('post', 'sorvane/refined/addRemark', orderPages, insertRemark),
  route('post', 'sorvane/remark/deleteRemark', orderPages, (call) => {
    const remark = call.collection('stageRemarks').find(call.body.id)
    if (!remark || !findOrder(call, remark.orderId)) return refuse('该备注不存在或已删除')
    call.collection('stageRemarks').remove(remark.id)
    return ok(null, '删除成功')
  }),
]
