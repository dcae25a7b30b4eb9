import type { Contact } from '../../../src/operator/reports/follow-up/followUp.api'
import { dictTypes } from '../../catalogue/records'
import { storeReportPages } from '../../common/callers'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { franchiseStores } from '../stores/franchiseStores'

const storeOf = (call: Call) => franchiseStores(call).find(({ id }) => id === Number(call.body.storeId))
const gone = refuse('该门店不存在或已删除')

/** What the operator's staff have talked about with a store, and how they have labelled it. */
export const followUpEndpoints = [
  route('post', 'sorvane/return/getStoreReturn', storeReportPages, (call) => {
    const { collection, body } = call
    const store = storeOf(call)
    if (!store) return gone
    const entry = (id: number) => collection('dictEntries').find(id)?.value ?? ''
    const visits = collection('storeVisits')
      .where({ storeId: store.id })
      .toSorted((one, other) => other.time.localeCompare(one.time) || other.id - one.id)
    const rows = visits.map(({ id, clerkId, methodId, resultId, remark }): Contact => ({
      id,
      name: collection('clerks').find(clerkId)?.name ?? '',
      returnMothodValue: entry(methodId),
      returnResultValue: entry(resultId),
      returnVisit: remark,
    }))
    return ok({ ...pageOf(rows, body), storeLabels: collection('storeLabels').where({ storeId: store.id }) })
  }),
  route('post', 'sorvane/return/addStoreReturn', storeReportPages, (call) => {
    const { collection, body, clerk } = call
    const store = storeOf(call)
    if (!store) return gone
    const remark = String(body.returnVisit ?? '').trim()
    if (remark.length > 200) return refuse('备注不能超过200个字')
    collection('storeVisits').insert({
      storeId: store.id,
      clerkId: clerk.id,
      time: momentText(),
      methodId: Number(body.returnMothodId) || 0,
      resultId: Number(body.returnResultId) || 0,
      remark,
    })
    return ok(null, '保存成功')
  }),
  route('post', 'sorvane/label/addStoreLabel', storeReportPages, (call) => {
    const { collection, body } = call
    const store = storeOf(call)
    if (!store) return gone
    const label = collection('dictEntries').find(body.labelId)
    if (label?.dictType !== dictTypes.storeLabel) return refuse('该标签不存在或已删除')
    const key = { storeId: store.id, labelId: label.id }
    if (collection('storeLabels').where(key).length) return refuse(`门店已有标签“${label.value}”`)
    collection('storeLabels').insert({ ...key, labelValue: label.value })
    return ok(null, '添加成功')
  }),
  route('post', 'sorvane/label/delStoreLabel', storeReportPages, ({ collection, body }) => {
    const label = collection('storeLabels').find(body.id)
    if (label?.storeId !== Number(body.storeId)) return refuse('该标签不存在或已删除')
    collection('storeLabels').remove(label.id)
    return ok(null, '删除成功')
  }),
]
