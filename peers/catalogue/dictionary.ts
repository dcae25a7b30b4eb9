import { ok, refuse, route } from '../kernel/endpoint'
import { dictTypes, type DictEntry } from './records'
import { deletePackageType, liveTypesOf, packageTypeNamed, priceKindsWithTypes } from './packages/types'
import { allowed, inGroup, notAllowed, outOfReach, type Caller } from '../organisation/access'
import { orderEditors } from '../orders/menu'
import { takers } from '../payments/menu'
import { ownKindType, payMethodType } from '../payments/records'
import { arrangers } from '../schedule/menu'
import { catalogueWriters } from './menu'

type NewEntry = Pick<DictEntry, 'dictType' | 'value'> &
  Partial<Pick<DictEntry, 'parentId'>> & {
    /** Code of the price kind above a package type. */
    parentCode?: string
  }

/** Who keeps which list. */
const keepers: Record<string, string[]> = {
  [dictTypes.productType]: catalogueWriters,
  [dictTypes.packageType]: catalogueWriters,
  [dictTypes.studio]: ['/billing', ...orderEditors, ...arrangers],
  [payMethodType]: takers,
  [ownKindType]: takers,
}
const allKeepers = Object.values(keepers).flat()
const mayKeep = (call: Caller, dictType: string) => allowed(call, ...(keepers[dictType] ?? []))

/** Lists whose entries the stores keep themselves: product types, studios, payment methods. */
export const dictionaryEndpoints = [
  route('post', 'product/dict/getData', 'everybody', (call) => {
    const {
      collection,
      query: { dictType, dictId, storeId },
    } = call
    const store = inGroup(call, Number(storeId))
    if (!store) return outOfReach()
    if (dictType === dictTypes.packageType) return ok(priceKindsWithTypes(call, store.id))
    const stores = [0, store.id]
    return ok(
      collection('dictEntries')
        .where({ dictType })
        .filter((entry) => stores.includes(entry.storeId) && (!dictId || entry.parentId === Number(dictId))),
    )
  }),
  route<NewEntry>('post', 'product/dict/add', allKeepers, (call) => {
    const { collection, store, body } = call
    const { dictType, value, parentId = 0, parentCode } = body
    const entry = { dictType: String(dictType), value: (value ?? '').trim(), parentId: Number(parentId) }
    if (!mayKeep(call, entry.dictType)) return notAllowed()
    if (!entry.value) return refuse('名称不能为空')
    if (entry.dictType === dictTypes.packageType) {
      const isTaken = liveTypesOf({ collection }, store.id).some((type) => type.value === entry.value)
      if (isTaken) return refuse(`“${entry.value}”已存在`)
      packageTypeNamed({ collection }, store, entry.value, parentCode)
      return ok(null, '添加成功')
    }
    const isKnown = collection('dictEntries')
      .where(entry)
      .some(({ storeId }) => [0, store.id].includes(storeId))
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
    return ok(null, '删除成功')
  }),
]
