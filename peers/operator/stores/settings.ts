import { randomUUID } from 'node:crypto'
import { storeAdminPage } from '../../common/callers'
import { staffAtWork } from '../../common/organisation/presence'
import { operatorStoreId } from '../../common/organisation/records'
import { ok, refuse, route } from '../../kernel/endpoint'
import { franchiseStoreOf, nobody } from './franchiseStores'
import type { StoreService } from './records'

const gone = () => refuse('该门店不存在或已删除')

const mostInDay = 9999

const duties = Object.keys(nobody) as (keyof typeof nobody)[]

interface SentPackage {
  id?: number
  isOnlineBook?: string | number
}

/** What the operator sets for one store. */
export const storeSettingEndpoints = [
  route('get', 'sorvane/store/findService', storeAdminPage, ({ collection }) =>
    ok(staffAtWork({ collection }, { storeId: operatorStoreId }).map(({ id, name }) => ({ id, name }))),
  ),
  route('get', 'sorvane/store/editStoreServiceByStoreId/:storeId', storeAdminPage, ({ collection, params }) => {
    const [service] = collection('storeServices').where({ storeId: Number(params.storeId) })
    if (!service) return ok(null)
    const keepers = duties.map((duty) => [duty, service[duty] || ''])
    return ok({ storeId: service.storeId, ...Object.fromEntries(keepers) })
  }),
  route<Partial<StoreService>>('post', 'sorvane/store/addStoreService', storeAdminPage, (call) => {
    const { collection, body } = call
    const store = franchiseStoreOf(call, body.storeId)
    if (!store) return gone()
    const keepers = Object.fromEntries(duties.map((duty) => [duty, Number(body[duty]) || 0])) as typeof nobody
    const isKnown = (id: number) => !id || collection('clerks').find(id)?.storeId === operatorStoreId
    if (!Object.values(keepers).every(isKnown)) return refuse('只能绑定平台的员工')
    collection('storeServices').upsert({ storeId: store.id }, keepers)
    return ok(null, '绑定成功')
  }),

  route('get', 'sorvane/store/findStoreSchedule/:storeId', storeAdminPage, ({ collection, params }) =>
    ok(collection('weekCapacities').where({ storeId: Number(params.storeId) })),
  ),
  route<{ storeId?: number; week?: string; maximumCapacity?: string }[]>(
    'post',
    'sorvane/store/saveStoreSchedule',
    storeAdminPage,
    (call) => {
      const days = call.body.map((day) => ({
        storeId: franchiseStoreOf(call, day.storeId)?.id ?? 0,
        week: Number(day.week),
        maximumCapacity: Number(day.maximumCapacity),
      }))
      if (!days.every(({ storeId }) => storeId)) return gone()
      if (!days.every(({ week }) => [1, 2, 3, 4, 5, 6, 7].includes(week))) return refuse('请选择星期')
      if (!days.every(({ maximumCapacity: count }) => Number.isInteger(count) && count >= 0 && count <= mostInDay))
        return refuse(`可预约人数只能是0到${mostInDay}`)
      for (const { maximumCapacity, ...day } of days) {
        call.collection('weekCapacities').upsert(day, { maximumCapacity })
      }
      return ok(null, '保存成功')
    },
  ),

  route('get', 'sorvane/store/findStoreSerys/:storeId', storeAdminPage, (call) => {
    const store = franchiseStoreOf(call, call.params.storeId)
    if (!store) return gone()
    const packages = call.collection('packages').where({ storeId: store.id, status: 1 })
    return ok({
      isBookOnline: store.isOnlineBook,
      seryInfoData: packages.map(({ id, seryName, isOnlineBook }) => ({
        id,
        seryName,
        isOnlineBook: String(isOnlineBook),
      })),
    })
  }),
  route<{ storeInfoData?: { id?: number; isBookOnline?: string }; seryInfoData?: SentPackage[] }>(
    'post',
    'sorvane/store/saveStoreSerys',
    storeAdminPage,
    (call) => {
      const { storeInfoData, seryInfoData = [] } = call.body
      const store = franchiseStoreOf(call, storeInfoData?.id)
      if (!store) return gone()
      const packages = call.collection('packages')
      if (!seryInfoData.every(({ id }) => packages.find(id)?.storeId === store.id))
        return refuse('该套系不存在或已删除')
      call.collection('stores').patch(store.id, { isOnlineBook: storeInfoData?.isBookOnline === '1' ? '1' : '0' })
      for (const { id, isOnlineBook } of seryInfoData)
        packages.patch(id, { isOnlineBook: Number(isOnlineBook) ? 1 : 0 })
      return ok(null, '保存成功')
    },
  ),
]

/** Of the group order service. The page behind it belongs to the mini-programs' own platform. */
export const authorisationEndpoint = route('post', 'weichat/auth/build/auth/url/:storeId', storeAdminPage, (call) => {
  const store = franchiseStoreOf(call, call.params.storeId)
  if (!store) return gone()
  return ok(`https://miniprogram.example.com/authorize?store=${store.id}&code=${randomUUID()}`)
})
