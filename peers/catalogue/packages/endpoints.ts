import { onShelf } from '../../../facts/codes'
import { limits } from '../../../facts/limits'
import type { StoredPackage } from '../../../src/catalogue/package'
import { inGroup, outOfReach, own } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { shareWithStores } from '../../common/sharing'
import { picture } from '../../demo-files'
import { ok, refuse, route, type Call, type Endpoint } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { packageWriters } from '../menu'
import { bothForms, fromFlatForm, fromRounds } from './forms'
import {
  detailTexts,
  flatFormFields,
  packageBasics,
  roundFormFields,
  type Package,
  type PackageDraft,
  type PackageRound,
} from './records'
import { filterPackages, packageRow, packagesOf } from './rows'
import { packageTypeEndpoints, packageTypeNamed, typesWith } from './types'

type Form = Partial<StoredPackage>
type DraftForm = Pick<PackageDraft, 'orderType'>

const kinds = [1, 2, 3]
const storeFront = 1
const gone = refuse('该套系不存在或已删除')

export function addPackage(call: Pick<Call, 'collection'>, storeId: number, fields: Partial<Package>) {
  const [first] = packagesOf(call, storeId)
  call.collection('packages').insert({
    ...packageBasics,
    ...roundFormFields,
    ...flatFormFields,
    detailTexts,
    shootings: [],
    sourceStoreId: storeId,
    status: onShelf,
    ...fields,
    storeId,
    createTime: momentText(),
    sort: (first?.sort ?? 0) + 1,
  })
}

/** Each editor saves its form under the same paths, but through a service of its own. */
function savesOf(read: (form: Form, stored?: Readonly<Package>) => Partial<Package>): Endpoint[] {
  const mistakeIn = ({ seryName, seryPrice, advanceAmount, imgUrls, seryRelationIds = [] }: Form) => {
    if (!seryName) return '请输入套系名称'
    if (!(Number(seryPrice ?? NaN) >= 0)) return '请输入正确的套系价格'
    if (Number(advanceAmount ?? 0) > Number(seryPrice)) return '预定金额不能大于套系金额'
    if (seryRelationIds.length > limits.relatedPackages) return `最多可添加${limits.relatedPackages}个关联套系`
    return imgUrls?.length ? undefined : '展示型图片（或图表）不能为空'
  }
  return [
    route<Form>('post', 'product/sery/addSery', 'priceManage_add', (call) => {
      const mistake = mistakeIn(call.body)
      if (mistake) return refuse(mistake)
      addPackage(call, call.store.id, read(call.body))
      return ok(null, '添加成功')
    }),
    route<Form>('post', 'product/sery/editSery', 'priceManage_edit', (call) => {
      const stored = own(call, 'packages', call.body.id)
      if (!stored) return gone
      const mistake = mistakeIn(call.body)
      if (mistake) return refuse(mistake)
      call.collection('packages').patch(stored.id, read(call.body, stored))
      return ok(null, '修改成功')
    }),
  ]
}

/** The packages that a list asks for, of the own store or of another one of its group. */
function found(call: Call) {
  const store = inGroup(call, call.body.storeId) ?? call.store
  return filterPackages(packagesOf(call, store.id), call.body)
}

/** Copies a package into another store; returns why it can't. */
export function sharePackage(studio: Studio, original: Readonly<Package>, store: Readonly<Store>, status: number) {
  const { seryName } = original
  if (studio.collection('packages').where({ storeId: store.id, seryName })[0]) return `门店已存在该套系：${seryName}`
  const types = original.seryTypeIds.map((id) => studio.collection('dictEntries').find(id)).filter((type) => !!type)
  const { id: _, ...copy } = original
  addPackage(studio, store.id, {
    ...copy,
    status,
    isOnlineBook: 0,
    seryTypeIds: types.map(({ value }) => packageTypeNamed(studio, store, value).id),
    // these belong to the store that shares
    seryServiceTypes: [],
    seryRelationIds: [],
    shootings: original.shootings.map((shooting): PackageRound => ({
      ...shooting,
      spots: shooting.spots.map((spot) => ({ ...spot, studioId: '' })),
    })),
  })
  return undefined
}

export const packageEndpoints = [
  ...packageTypeEndpoints,
  ...savesOf(fromRounds),

  route('post', 'product/sery/list', '/priceManage', (call) => {
    const rows = found(call)
    const ofKind = (kind: unknown) => rows.filter(({ seryLabelId }) => seryLabelId === Number(kind))
    const page = pageOf(call.body.seryLabelId ? ofKind(call.body.seryLabelId) : rows, call.body)
    return ok({
      seryCount: kinds.map((kind) => ofKind(kind).length),
      pages: { ...page, content: page.content.map((row) => packageRow(call, row)) },
    })
  }),
  // orders are also opened for other stores of the group
  route<{ seryId: number; storeId?: number }>('post', 'product/sery/getSeryById', 'everybody', (call) => {
    const store = inGroup(call, call.body.storeId)
    const stored = store && own({ collection: call.collection, store }, 'packages', call.body.seryId)
    return stored ? ok(bothForms(call, stored)) : gone
  }),

  // package types with their packages, for choices
  route<Partial<Record<'orderType' | 'storeId', number>> | undefined>(
    'post',
    'product/sery/seryTypeWithList',
    'everybody',
    (call) => {
      const store = inGroup(call, call.body?.storeId)
      if (!store) return outOfReach()
      const packages = filterPackages(packagesOf(call, store.id), { status: onShelf })
      const types = typesWith(call, store.id, packages)
      const kindOf = (parentId: unknown) => call.collection('dictEntries').find(parentId)?.orderType
      const ofKind = types.filter(({ parentId }) => kindOf(parentId) === Number(call.body?.orderType))
      // a kind without package types of its own is served by all
      return ok(
        (ofKind.length ? ofKind : types).map(({ id, value }) => ({
          value: id,
          label: value,
          children: packages
            .filter(({ seryTypeIds }) => seryTypeIds.includes(id))
            .map((row) => ({ value: row.id, label: row.seryName })),
        })),
      )
    },
  ),

  route('get', 'product/sery/getStoreAllSeryTypeList', 'everybody', (call) => {
    const store = inGroup(call, call.query.storeId)
    if (!store) return outOfReach()
    const packages = filterPackages(packagesOf(call, store.id), { status: call.query.shelfState })
    return ok(
      typesWith(call, store.id, packages).map(({ id, value }) => ({
        id,
        seryLabel: value,
        children: packages
          .filter(({ seryTypeIds }) => seryTypeIds.includes(id))
          .map((row) => ({ id: row.id, seryLabel: row.seryName, children: [] })),
      })),
    )
  }),

  route<{ type: number; id: number; status: number; isOnlineBook: number }>(
    'post',
    'product/sery/updateSeryStatus',
    'priceManage_edit',
    (call) => {
      const { type, id, status, isOnlineBook } = call.body
      const stored = own(call, 'packages', id)
      if (!stored) return gone
      if (Number(type) === storeFront && stored.status !== onShelf) return refuse('该套系已下架，请先上架')
      call.collection('packages').patch(id, { status: Number(status), isOnlineBook: Number(isOnlineBook) })
      return ok()
    },
  ),
  route<{ id: number }>('post', 'product/sery/deleteSeryById', 'priceManage_delete', (call) => {
    if (!own(call, 'packages', call.body.id)) return gone
    call.collection('packages').remove(call.body.id)
    return ok(null, '删除成功')
  }),
  route<{ seryId: number; sort: number }>('post', 'product/sery/sort', 'priceManage_edit', (call) => {
    const up = Number(call.body.sort) === 1
    const packages = packagesOf(call, call.store.id)
    const place = packages.findIndex(({ id }) => id === Number(call.body.seryId))
    const moved = packages[place]
    if (!moved) return gone
    const neighbour = packages[place + (up ? -1 : 1)]
    if (!neighbour) return refuse(up ? '该套系已在最前面' : '该套系已在最后面')
    call.collection('packages').patch(moved.id, { sort: neighbour.sort })
    call.collection('packages').patch(neighbour.id, { sort: moved.sort })
    return ok()
  }),

  route<{ seryIds: number[]; syncStoreIds: number[]; status: string }>(
    'post',
    'product/sery/syncSerys',
    'priceManage_edit',
    (call) => {
      const { seryIds, syncStoreIds, status } = call.body
      const packages = seryIds.map((id) => own(call, 'packages', id)).filter((row) => row !== undefined)
      return ok(
        shareWithStores(call, syncStoreIds, packages, (row, target) => sharePackage(call, row, target, Number(status))),
      )
    },
  ),

  route<DraftForm>(
    'post',
    'product/sery/getBeforeSave',
    packageWriters,
    ({ collection, clerk, store, body: { orderType } }) => {
      const [draft] = collection('packageDrafts').where({ clerkId: clerk.id, storeId: store.id, orderType })
      return ok(draft?.form ?? null)
    },
  ),
  route<DraftForm>('post', 'product/sery/beforeSave', packageWriters, ({ collection, clerk, store, body: form }) => {
    const scope = { clerkId: clerk.id, storeId: store.id, orderType: form.orderType }
    collection('packageDrafts').upsert(scope, { form })
    return ok()
  }),
]

/** What the open platform answers in its own way; the rest is the order service's. */
export const flatPackageEndpoints = [
  ...savesOf(fromFlatForm),
  route('post', 'product/sery/list', '/priceManage', (call) => {
    const page = pageOf(found(call), call.body)
    return ok({ ...page, content: page.content.map((row) => packageRow(call, row)) })
  }),
  // shown by a new package that has no pictures yet
  route('post', 'product/sery/getSeryViewImgs', packageWriters, ({ store }) => ok([picture('camera', store.name)])),
]
