import type { Evaluation as EvaluationRow } from '../../../src/salary/evaluations/list/evaluations.api'
import { own } from '../../common/organisation/access'
import { qrCode } from '../../demo-files'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, flagOf, isAmong, mentions, pageOf } from '../../kernel/lists'
import { evaluationReaders } from './rights'

const gone = refuse('该评价不存在或已删除')

export const evaluationListEndpoints = [
  route('post', 'evaluate/list', evaluationReaders, ({ collection, store, body }) => {
    const found = filterRows(collection('evaluations').where({ storeId: store.id }), body, {
      queryText: ({ customerName, orderNum, content }, text: string) => mentions(text, customerName, orderNum, content),
      stage: true,
      type: true,
      status: true,
      tags: ({ tags }, wanted: unknown) => isAmong(wanted, ...tags.split(',')),
      seryId: true,
      seryName: true,
    }).filter(({ createTime }) => isWithin(createTime, body.startTime, body.endTime))
    const rows = found.toSorted((one, other) => other.createTime.localeCompare(one.createTime))
    return ok(pageOf(rows satisfies readonly EvaluationRow[], body))
  }),
  route('post', 'evaluate/updateEvaluate', evaluationReaders, (call) => {
    const evaluation = own(call, 'evaluations', call.body.id)
    if (!evaluation) return gone
    call.collection('evaluations').patch(evaluation.id, { status: flagOf(call.body.status) })
    return ok(null, '操作成功')
  }),
  route('get', 'evaluate/findEvaluateById', evaluationReaders, (call) => {
    const evaluation = own(call, 'evaluations', call.query.id)
    return evaluation ? ok(evaluation) : gone
  }),
]

/** Where customers evaluate: whoever met them before a sale, and the others through their order. */
export const qrCodeEndpoint = route('post', 'weChat/getEvaluateQrCode', evaluationReaders, ({ store, clerk }) =>
  ok([qrCode(`${store.name}售前评价 ${clerk.id}`), qrCode(`${store.name}订单评价`)]),
)
