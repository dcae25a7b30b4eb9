import { blankServiceType, businessTypes, type ServiceTypeRecord } from '../../common/catalogue/serviceTypes'
import { allowed, inGroup, notAllowed, outOfReach } from '../../common/organisation/access'
import { shareWithStores } from '../../common/sharing'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'

interface Share {
  storeIds: number[]
  serviceTypeIds: number[]
  /** 1: a service type of the same name in the other store is replaced. */
  isCover: number
  status: number
}

const required = {
  serviceName: '服务类型名称不能为空',
  womanNamed: '女方名称不能为空',
  manNamed: '男方名称不能为空',
} as const
const requiredFields = Object.keys(required) as (keyof typeof required)[]

const gone = refuse('该服务类型不存在或已删除')

/** The service types of a store. Deleted ones are only found by their ids: orders show their names. */
const serviceTypesOf = ({ collection }: Studio, storeId: number) =>
  collection('serviceTypes')
    .where({ storeId })
    .filter(({ isDel }) => !isDel)
const ownType = (call: Call<unknown>, id: unknown) =>
  serviceTypesOf(call, call.store.id).find((type) => type.id === Number(id))

const namesakeOf = (studio: Studio, storeId: number, name: string) =>
  serviceTypesOf(studio, storeId).find(({ serviceName }) => serviceName === name)

export const serviceTypeEndpoints = [
  route('get', 'serviceType/findList', 'everybody', (call) => {
    const { collection, query } = call
    const store = inGroup(call, Number(query.storeId))
    if (!store) return outOfReach()
    return ok(
      serviceTypesOf(call, store.id).map(({ id, sourceStoreId, ...fields }) => ({
        ...fields,
        serviceId: id,
        originStoreName: collection('stores').find(sourceStoreId)?.name ?? '',
      })),
    )
  }),
  route('get', 'serviceType/getBusinessTypes', 'everybody', () => ok(businessTypes)),

  route('post', 'serviceType/save', ['serviceType_add', 'serviceType_edit'], (call) => {
    if (!allowed(call, call.body.serviceId ? 'serviceType_edit' : 'serviceType_add')) return notAllowed()
    const { collection, store, body } = call
    const form = saveForm(body, blankServiceType)
    const missing = requiredFields.find((name) => !form[name].trim())
    if (missing) return refuse(required[missing])
    if (!businessTypes.some(({ serviceType }) => serviceType === form.serviceType)) return refuse('请选择一个业务类型')
    const namesake = namesakeOf(call, store.id, form.serviceName)
    if (namesake && namesake.id !== body.serviceId) return refuse(`服务类型“${form.serviceName}”已存在`)
    if (body.serviceId === undefined) {
      collection('serviceTypes').insert({ ...form, storeId: store.id, sourceStoreId: store.id, status: 1 })
      return ok(null, '添加成功')
    }
    const stored = ownType(call, body.serviceId)
    if (!stored) return gone
    // its orders are of this kind
    const { serviceType, serviceCode } = stored
    collection('serviceTypes').patch(stored.id, { ...form, serviceType, serviceCode })
    return ok(null, '修改成功')
  }),
  route('post', 'serviceType/updateServiceTypeStatus', 'serviceType_edit', (call) => {
    if (!ownType(call, call.body.serviceId)) return gone
    call.collection('serviceTypes').patch(call.body.serviceId, { status: Number(call.body.status) })
    return ok()
  }),
  route('post', 'serviceType/delete', 'serviceType_delete', (call) => {
    if (!ownType(call, call.body.serviceId)) return gone
    call.collection('serviceTypes').patch(call.body.serviceId, { isDel: 1, status: 0 })
    return ok(null, '删除成功')
  }),

  route<Share>('post', 'serviceType/sync', 'serviceType_edit', (call) => {
    const { body } = call
    const shared = body.serviceTypeIds.map((id) => ownType(call, id)).filter((found) => found !== undefined)
    const results = shareWithStores(call, body.storeIds, shared, (row, target) => share(call, row, target.id, body))
    return ok(
      results.map(({ storeName, successNum, errorList }) => ({
        storeName,
        successCount: successNum,
        failMessage: errorList,
      })),
    )
  }),
]

/** Copies a service type into another store; returns why it can't. */
function share(studio: Studio, original: Readonly<ServiceTypeRecord>, storeId: number, { isCover, status }: Share) {
  const namesake = namesakeOf(studio, storeId, original.serviceName)
  if (namesake && Number(isCover) !== 1) return `门店已存在该服务类型：${original.serviceName}`
  const { id: _, ...copy } = original
  studio.collection('serviceTypes').save({ ...copy, id: namesake?.id, storeId, status: Number(status) })
  return undefined
}
