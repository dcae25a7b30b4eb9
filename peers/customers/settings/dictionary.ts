import { incomePage, orderPointKeepers } from '../../common/callers'
import { allowed, inGroup, notAllowed, outOfReach, reach, type Caller } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf } from '../../kernel/lists'
import { crmDictTypes, type CrmDict } from '../choices'
import { bySort, gone } from './common'
import { settingsPage } from './menu'

/** The pages on which the entries of each type are kept. */
const keepers: Record<number, string[]> = {
  [crmDictTypes.shotType]: ['/shotTypeDictionary'],
  [crmDictTypes.site]: ['/storeDictionary', orderPointKeepers],
  [crmDictTypes.invalid]: [settingsPage],
  [crmDictTypes.lost]: [settingsPage],
  [crmDictTypes.level]: [settingsPage],
  [crmDictTypes.undecided]: [settingsPage],
}
const forKeepers = Object.values(keepers).flat()
const mayKeep = (call: Caller, type: number) => allowed(call, ...(keepers[type] ?? []))
const kept: number[] = Object.values(crmDictTypes).filter((type) => type !== crmDictTypes.shotType)
/** The field by which a customer names an entry of this type. */
const customerFields: Partial<Record<number, 'siteId' | 'level'>> = {
  [crmDictTypes.site]: 'siteId',
  [crmDictTypes.level]: 'level',
}

/** Staff must have one of each to choose. */
const reasonNames: Partial<Record<number, string>> = {
  [crmDictTypes.invalid]: '无效原因',
  [crmDictTypes.lost]: '流失原因',
  [crmDictTypes.undecided]: '到店未定原因',
}

function entryOf(call: Call<object>, id: unknown) {
  const entry = call.collection('crmDicts').find(id)
  return entry && reach(call, entry.storeId) ? entry : undefined
}

export const dictionaryEndpoints = [
  route('post', 'dict/page/list', [...forKeepers, incomePage], (call) => {
    const { collection, body } = call
    // forms offer the sites of every store that they can book for
    const store = (Number(body.type) === crmDictTypes.site ? inGroup : reach)(call, body.storeId)
    if (!store) return outOfReach()
    const entries = collection('crmDicts').where({ storeId: store.id, type: Number(body.type) })
    return ok(pageOf(filterRows(entries, body, { dictName: true, status: true }).sort(bySort), body))
  }),

  route<Partial<CrmDict>>('post', 'dict/save', forKeepers, (call) => {
    const { body } = call
    const entries = call.collection('crmDicts')
    const stored = entryOf(call, body.id)
    if (body.id && !stored) return gone()
    const type = stored?.type ?? Number(body.type)
    if (!mayKeep(call, type)) return notAllowed()
    const status = flagOf(body.status ?? stored?.status ?? 1)
    if (stored && body.dictName === undefined) return ok(entries.patch(stored.id, { status }))

    const storeId = stored?.storeId ?? reach(call, body.storeId)?.id
    if (!storeId) return outOfReach()
    if (!kept.includes(type)) return refuse('该字典由系统提供，不能修改')
    const dictName = body.dictName?.trim()
    if (!dictName) return refuse('请输入名称')
    const others = entries.where({ storeId, type }).filter(({ id }) => id !== stored?.id)
    if (others.some((other) => other.dictName === dictName)) return refuse(`“${dictName}”已存在`)
    const sort = Number(body.sort) || Math.max(0, ...others.map((other) => other.sort)) + 1
    return ok(entries.save({ id: stored?.id, storeId, type, dictName, sort, status }))
  }),

  route('get', 'dict/delete/:id', forKeepers, (call) => {
    const entry = entryOf(call, call.params.id)
    if (!entry) return gone()
    if (!mayKeep(call, entry.type)) return notAllowed()
    if (!kept.includes(entry.type)) return refuse('该字典由系统提供，不能删除')
    const reasons = reasonNames[entry.type]
    if (reasons && call.collection('crmDicts').where({ storeId: entry.storeId, type: entry.type }).length === 1) {
      return refuse(`至少保留一种${reasons}`)
    }
    const field = customerFields[entry.type]
    if (field && call.collection('customers').where({ [field]: entry.id }).length) {
      return refuse(`还有客资在使用“${entry.dictName}”，不能删除`)
    }
    call.collection('crmDicts').remove(entry.id)
    return ok(null, '删除成功')
  }),
]
