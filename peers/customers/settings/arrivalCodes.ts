import { arrivalCodeKeepers } from '../../common/callers'
import { outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { crmStaffOf } from '../choiceEndpoints'

/** What becomes of those who scan the code in a store's entrance. One a store at most. */
export interface ArrivalCode {
  id: number
  storeId: number
  channelId: number
  /** Whose customers they are. */
  exploiterId: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    arrivalCodes: ArrivalCode
  }
}

/** The channel and the developer of a customer who scans the code; undefined until both are set. */
export function arrivalCodeOf({ collection }: Studio, storeId: number) {
  const [code] = collection('arrivalCodes').where({ storeId })
  return code && { channelId: code.channelId, exploiterId: code.exploiterId }
}

interface ArrivalForm {
  storeId?: number
  arrivalCodeChannel?: number | string
  arrivalCodeExploiter?: number | string
}

export const arrivalCodeEndpoints = [
  route('get', 'setup/getArrivalCodeInfo/:storeId', arrivalCodeKeepers, (call) => {
    const store = reach(call, call.params.storeId)
    if (!store) return outOfReach()
    const code = arrivalCodeOf(call, store.id)
    const channel = call.collection('channels').find(code?.channelId)
    return ok({
      storeId: store.id,
      arrivalCodeChannel: channel?.id ?? null,
      arrivalCodeParentChannel: channel?.parentId ?? null,
      arrivalCodeExploiter: code?.exploiterId ?? null,
    })
  }),
  route<ArrivalForm>('post', 'setup/arrivalCodeInfo/save', arrivalCodeKeepers, (call) => {
    const { storeId, arrivalCodeChannel, arrivalCodeExploiter } = call.body
    const store = storeId ? reach(call, storeId) : undefined
    if (!store) return outOfReach()
    const channel = call.collection('channels').find(arrivalCodeChannel)
    if (!channel?.parentId || channel.storeId !== store.id) return refuse('请选择该门店的渠道')
    const person = crmStaffOf(call, store.id, 1).find(({ clerkId }) => clerkId === Number(arrivalCodeExploiter))
    if (!person) return refuse('请选择该门店的负责人')
    call
      .collection('arrivalCodes')
      .upsert({ storeId: store.id }, { channelId: channel.id, exploiterId: person.clerkId })
    return ok(null, '保存成功')
  }),
  route('get', 'setup/getArrivalCodeLink/:storeId', arrivalCodeKeepers, (call) => {
    const store = reach(call, call.params.storeId)
    const code = store && arrivalCodeOf(call, store.id)
    if (!code) return refuse('请先设置二维码信息')
    const path = `/kestrow_open_platform/crm/channel/entry/${code.channelId}?arrival=1`
    return ok(new URL(path, call.request.url).href)
  }),
]
