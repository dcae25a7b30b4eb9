import { storeTypes } from '../../../facts/organisation'
import { own } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { packageWriters } from '../menu'
import { dictTypes } from '../records'
import type { Package } from './records'

const dictType = dictTypes.packageType
const deleted = 2

/** What is photographed: the dictionary entries above the package types. */
const priceKinds = ({ collection }: Studio) => collection('dictEntries').where({ dictType, parentId: 0 })

/** A store's package types in their order, deleted ones included. */
const typesOf = ({ collection }: Studio, storeId: number) =>
  collection('dictEntries')
    .where({ dictType, storeId })
    .toSorted((a, b) => a.rank! - b.rank!)
export const liveTypesOf = (studio: Studio, storeId: number) =>
  typesOf(studio, storeId).filter(({ isDel }) => isDel !== deleted)

/** The types under which these packages are found: a deleted one stays for those that have no other. */
export function typesWith(studio: Studio, storeId: number, packages: readonly Pick<Package, 'seryTypeIds'>[]) {
  const live = new Set(liveTypesOf(studio, storeId).map(({ id }) => id))
  const orphans = packages.filter(({ seryTypeIds }) => !seryTypeIds.some((id) => live.has(id)))
  return typesOf(studio, storeId).filter(
    ({ id }) => live.has(id) || orphans.some(({ seryTypeIds }) => seryTypeIds.includes(id)),
  )
}

/** A package type of the store by its name, added where there is none. */
export function packageTypeNamed(studio: Studio, store: Readonly<Store>, value: string, kindCode?: string) {
  const types = typesOf(studio, store.id)
  const known = types.find((type) => type.value === value && type.isDel !== deleted)
  if (known) return known
  const kinds = priceKinds(studio)
  const usual = store.storeType === storeTypes.wedding ? 'WEDDINGPHOTO' : 'CHILDPHOTO'
  const kind = kinds.find(({ dictCode }) => dictCode === (kindCode ?? usual))!
  const rank = (types.at(-1)?.rank ?? 0) + 1
  return studio
    .collection('dictEntries')
    .insert({ storeId: store.id, dictType, value, parentId: kind.id, rank, isDel: 0 })
}

/** The price kinds with the store's package types, as the store dictionary answers. */
export function priceKindsWithTypes(studio: Studio, storeId: number) {
  const types = liveTypesOf(studio, storeId)
  return priceKinds(studio).map(({ id, value, dictCode, orderType }) => ({
    id,
    dictName: value,
    dictCode,
    orderType,
    dicts: types
      .filter(({ parentId }) => parentId === id)
      .map((type) => ({ id: type.id, value: type.value, parentCode: dictCode, storeId })),
  }))
}

/** Packages keep a deleted type. */
export const deletePackageType = ({ collection }: Studio, id: number) =>
  collection('dictEntries').patch(id, { isDel: deleted })

const ownType = (call: Pick<Call, 'collection' | 'store'>, id: unknown) => {
  const type = own(call, 'dictEntries', id)
  return type?.dictType === dictType ? type : undefined
}
const gone = refuse('该套系类型不存在或已删除')

interface SeryType {
  id: number
  seryType: string
  rank: number
}

export const packageTypeEndpoints = [
  route('get', 'product/sery/getSeryTypeList', 'everybody', (call) =>
    ok(typesOf(call, call.store.id).map(({ id, value, rank, isDel }) => ({ id, seryType: value, rank, isDel }))),
  ),
  route<Partial<SeryType>>('post', 'product/sery/addSeryType', packageWriters, (call) => {
    const name = call.body.seryType?.trim()
    if (!name) return refuse('套系类型名称不能为空')
    if (liveTypesOf(call, call.store.id).some(({ value }) => value === name)) return refuse(`套系类型“${name}”已存在`)
    packageTypeNamed(call, call.store, name)
    return ok(null, '添加成功')
  }),
  route<Partial<SeryType>>('post', 'product/sery/updateSeryType', packageWriters, (call) => {
    const { id, seryType } = call.body
    const name = seryType?.trim()
    if (!name) return refuse('套系类型名称不能为空')
    if (!ownType(call, id)) return gone
    const isTaken = liveTypesOf(call, call.store.id).some((type) => type.value === name && type.id !== Number(id))
    if (isTaken) return refuse(`套系类型“${name}”已存在`)
    call.collection('dictEntries').patch(id, { value: name })
    return ok(null, '修改成功')
  }),
  route<SeryType[]>('post', 'product/sery/saveSeryTypeSort', packageWriters, (call) => {
    for (const { id, rank } of call.body) if (ownType(call, id)) call.collection('dictEntries').patch(id, { rank })
    return ok()
  }),
  route<{ id: number }>('post', 'product/sery/deleteSeryType', packageWriters, (call) => {
    if (!ownType(call, call.body.id)) return gone
    deletePackageType(call, call.body.id)
    return ok(null, '删除成功')
  }),
]
