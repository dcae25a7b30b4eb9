import { contentTeam, orderEditors, storeReportPages, takers, arrangers, sampleKeepers } from '../common/callers'
import { allowed, inGroup, notAllowed, outOfReach, type Caller } from '../common/organisation/access'
import { operatorStoreId } from '../common/organisation/records'
import { ownKindType, payMethodType } from '../common/payments/records'
import { ok, refuse, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { catalogueWriters, packageWriters } from './menu'
import { deletePackageType, liveTypesOf, packageTypeNamed, priceKindsWithTypes } from './packages/types'
import { dictTypes, type DictEntry } from './records'

type NewEntry = Pick<DictEntry, 'dictType' | 'value'> &
  Partial<Pick<DictEntry, 'parentId'>> & {
    /** Code of the price kind above a package type. */
    parentCode?: string
  }

/** Who keeps which list. */
const keepers: Record<string, string[]> = {
  [dictTypes.productType]: catalogueWriters,
  [dictTypes.packageType]: catalogueWriters,
  [dictTypes.sampleType]: sampleKeepers,
  [dictTypes.sampleStyle]: sampleKeepers,
  [dictTypes.studio]: ['/billing', ...orderEditors, ...arrangers, ...packageWriters],
  [dictTypes.questionType]: [contentTeam],
  [dictTypes.storeLabel]: storeReportPages,
  [payMethodType]: takers,
  [ownKindType]: takers,
}
const allKeepers = Object.values(keepers).flat()
const mayKeep = (call: Caller, dictType: string) => allowed(call, ...(keepers[dictType] ?? []))

/** Every store has the operator's entries of these lists beside its own, in an order of its own. */
const sampleLists = [dictTypes.sampleType, dictTypes.sampleStyle]

/** The entries of a list as a store has them. */
export function entriesOf({ collection }: Studio, storeId: number, dictType: string, parentId?: number) {
  const isSampleList = sampleLists.includes(dictType)
  const isShared = isSampleList || dictType === dictTypes.questionType
  const owners = isShared ? [0, operatorStoreId, storeId] : [0, storeId]
  const entries = collection('dictEntries')
    .where(parentId === undefined ? { dictType } : { dictType, parentId })
    .filter((entry) => owners.includes(entry.storeId))
  if (!isSampleList) return entries
  const [order] = collection('dictOrders').where({ storeId, dictType, parentId: parentId ?? 0 })
  const placeOf = (id: number) => order?.entryIds.indexOf(id) ?? -1
  return entries
    .map((entry) => ({ ...entry, isNotDel: Number(entry.storeId !== storeId) }))
    .toSorted((one, other) => (placeOf(one.id) >>> 0) - (placeOf(other.id) >>> 0)) // new ones come last
}

/** Lists whose entries the stores keep themselves: product types, studios, payment methods. */
export const dictionaryEndpoints = [
  route('post', 'product/dict/getData', 'everybody', (call) => {
    const { dictType = '', dictId, storeId } = call.query
    const store = inGroup(call, Number(storeId))
    if (!store) return outOfReach()
    if (dictType === dictTypes.packageType) return ok(priceKindsWithTypes(call, store.id))
    return ok(entriesOf(call, store.id, dictType, dictId ? Number(dictId) : undefined))
  }),
  route<NewEntry>('post', 'product/dict/add', allKeepers, (call) => {
    const { collection, store, body } = call
    const { dictType, value, parentId = 0, parentCode } = body
    const entry = { dictType: String(dictType), value: (value ?? '').trim(), parentId: Number(parentId) }
    if (!mayKeep(call, entry.dictType)) return notAllowed()
    if (!entry.value) return refuse('名称不能为空')
    const longest = entry.dictType === payMethodType ? 10 : 100
    if (entry.value.length > longest) return refuse(`最多可以输入${longest}个字符`)
    if (entry.dictType === dictTypes.packageType) {
      const isTaken = liveTypesOf({ collection }, store.id).some((type) => type.value === entry.value)
      if (isTaken) return refuse(`“${entry.value}”已存在`)
      packageTypeNamed({ collection }, store, entry.value, parentCode)
      return ok(null, '添加成功')
    }
    const isKnown = entriesOf(call, store.id, entry.dictType, entry.parentId).some((one) => one.value === entry.value)
    if (isKnown) return refuse(`“${entry.value}”已存在`)
    collection('dictEntries').insert({ ...entry, storeId: store.id })
    return ok(null, '添加成功')
  }),
  route('delete', 'product/dict/del/:id', allKeepers, (call) => {
    const {
      collection,
      store,
      params: { id },
    } = call
    const entry = collection('dictEntries').find(id)
    if (entry?.storeId === 0) return refuse('系统自带的内容不能删除')
    if (entry?.storeId !== store.id) return refuse('该内容不存在或已删除')
    if (!mayKeep(call, entry.dictType)) return notAllowed()
    const isUsed =
      entry.dictType === dictTypes.productType && collection('products').where({ productTypeId: entry.id })[0]
    if (isUsed) return refuse(`“${entry.value}”下还有产品，不能删除`)
    if (entry.dictType === dictTypes.packageType) deletePackageType({ collection }, entry.id)
    else collection('dictEntries').remove(id)
    if (entry.dictType === dictTypes.sampleType) {
      collection('dictEntries').removeWhere({ dictType: dictTypes.sampleStyle, parentId: entry.id, storeId: store.id })
    }
    return ok(null, '删除成功')
  }),
  /** 1 takes an entry up, 0 down. */
  route('put', 'product/dict/updateSort/:direction/:id', sampleKeepers, (call) => {
    const { collection, store, params } = call
    const entry = collection('dictEntries').find(params.id)
    const { dictType = '', parentId = 0 } = entry ?? {}
    const ids = sampleLists.includes(dictType) ? entriesOf(call, store.id, dictType, parentId).map(({ id }) => id) : []
    const place = ids.indexOf(Number(params.id))
    if (place < 0) return refuse('该内容不存在或已删除')
    const next = place + (params.direction === '1' ? -1 : 1)
    if (!(next in ids)) return ok()
    const entryIds = ids.toSpliced(place, 1).toSpliced(next, 0, ids[place]!)
    collection('dictOrders').upsert({ storeId: store.id, dictType, parentId }, { entryIds })
    return ok()
  }),
]
