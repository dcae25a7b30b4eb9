import { ok, refuse, route } from '../kernel/endpoint'
import { dictTypes, type DictEntry } from '../records/catalogue'

type NewEntry = Pick<DictEntry, 'dictType' | 'value'> & Partial<Pick<DictEntry, 'parentId'>>

/** Lists whose entries the stores keep themselves: product types, studios, payment methods. */
export const dictionaryEndpoints = [
  route('post', 'product/dict/getData', ({ collection, store, query: { dictType, dictId, storeId } }) => {
    const stores = [0, Number(storeId) || store.id]
    return ok(
      collection('dictEntries')
        .where({ dictType })
        .filter((entry) => stores.includes(entry.storeId) && (!dictId || entry.parentId === Number(dictId))),
    )
  }),
  route<NewEntry>('post', 'product/dict/add', ({ collection, store, body: { dictType, value, parentId = 0 } }) => {
    const entry = { dictType: String(dictType), value: (value ?? '').trim(), parentId: Number(parentId) }
    if (!entry.value) return refuse('名称不能为空')
    const isKnown = collection('dictEntries')
      .where(entry)
      .some(({ storeId }) => [0, store.id].includes(storeId))
    if (isKnown) return refuse(`“${entry.value}”已存在`)
    collection('dictEntries').insert({ ...entry, storeId: store.id })
    return ok(null, '添加成功')
  }),
  route('delete', 'product/dict/del/:id', ({ collection, store, params: { id } }) => {
    const entry = collection('dictEntries').find(id)
    if (entry?.storeId === 0) return refuse('系统自带的内容不能删除')
    if (entry?.storeId !== store.id) return refuse('该内容不存在或已删除')
    const isUsed =
      entry.dictType === dictTypes.productType && collection('products').where({ productTypeId: entry.id })[0]
    if (isUsed) return refuse(`“${entry.value}”下还有产品，不能删除`)
    collection('dictEntries').remove(id)
    return ok(null, '删除成功')
  }),
]
