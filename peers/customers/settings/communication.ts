import { own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, flagOf } from '../../kernel/lists'
import type { CommunicateState } from '../choices'
import { gone } from './common'
import { settingsPage } from './menu'

export const communicationEndpoints = [
  route('post', 'communicateStatus/list', settingsPage, ({ collection, store, body }) =>
    ok(
      filterRows(collection('communicateStates').where({ storeId: store.id }), body, {
        communicateType: true,
        status: true,
      }),
    ),
  ),
  route<Partial<CommunicateState>>('post', 'communicateStatus/save', settingsPage, (call) => {
    const { collection, store, body } = call
    const states = collection('communicateStates')
    const stored = own(call, 'communicateStates', body.id)
    if (body.id && !stored) return gone()
    const { backgroundColor = '' } = body
    if (!/^#[\da-f]{6}$/i.test(backgroundColor)) return refuse('展示颜色不能为空')
    const look = { backgroundColor, status: flagOf(body.status) }
    if (stored?.sourceType === 0) return ok(states.patch(stored.id, look))

    const communicateName = body.communicateName?.trim()
    const communicateType = Number(body.communicateType)
    if (!communicateName || ![1, 2].includes(communicateType)) return refuse('请填写沟通状态的名称和类型')
    const key = { storeId: store.id, communicateName, communicateType }
    if (states.where(key).some(({ id }) => id !== stored?.id)) return refuse(`“${communicateName}”已存在`)
    return ok(states.save({ ...key, ...look, id: stored?.id, sourceType: 1 }))
  }),
  route('get', 'communicateStatus/delete/:id', settingsPage, (call) => {
    const state = own(call, 'communicateStates', call.params.id)
    if (!state) return gone()
    if (state.sourceType === 0) return refuse('系统默认的沟通状态不能删除')
    const customers = call.collection('customers')
    for (const field of ['mobileStatus', 'wechatStatus'] as const) {
      for (const { id } of customers.where({ [field]: state.id })) customers.patch(id, { [field]: 0 })
    }
    call.collection('communicateStates').remove(state.id)
    return ok()
  }),
]
