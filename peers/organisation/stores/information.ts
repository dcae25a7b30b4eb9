import { groupKeepers, storeAdminPage } from '../../common/callers'
import { activitiesOf } from '../../common/marketing/activities'
import { allStores, isLeader, outOfReach, own, reach } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { storeFrontOf } from '../../common/organisation/storeFront'
import { ok, refuse, route } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { storeRow } from './rows'
import { saveStore } from './saveStore'

const storeEditors = 'ownStore_edit'

/** A form gets what was written, not what stands in for it. */
const formRow = (studio: Studio, store: Readonly<Store>) => {
  const { bossName, bossPhone, typeId } = store
  return { ...storeRow(studio, store), bossName, bossPhone, typeId }
}

/** What the store information page reads and writes. */
export const storeInformationEndpoints = [
  route('post', 'sorvane/store/getCurrentStore', ['/ownStore', '/storeData', storeAdminPage], (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    if (String(call.body.type) === '2') return ok(formRow(call, store))
    const group = allStores(call, { storeGroupId: store.storeGroupId })
    const others = group.filter((other) => other !== store && reach(call, other.id))
    return ok([store, ...others].map((each) => formRow(call, each)))
  }),
  route('post', 'sorvane/store/addStore', ['ownStore_save', storeAdminPage, groupKeepers], (call) =>
    isLeader(call, call.clerk) ? saveStore(call) : outOfReach(),
  ),
  route('post', 'sorvane/store/update', [storeEditors, 'storeData_edit', storeAdminPage], (call) => {
    const store = call.body.id ? reach(call, call.body.id) : undefined
    return store ? saveStore(call, store) : outOfReach()
  }),
  route('get', 'sorvane/store/updateOnline/:id/:isOnlineBook', storeEditors, (call) => {
    const store = reach(call, call.params.id)
    if (!store) return outOfReach()
    call.collection('stores').patch(store.id, { isOnlineBook: call.params.isOnlineBook === '1' ? '1' : '0' })
    return ok()
  }),
  route('get', 'sorvane/store/info', 'everybody', ({ store }) => ok(storeFrontOf(store))),
  route('get', 'sorvane/store/getStoreMarketActivity', '/ownStore', (call) =>
    ok(
      activitiesOf(call, call.store.id).map(({ id, shareTitle: activityName, isShow1, createTime }) => ({
        id,
        activityName,
        isShow1,
        createTime,
      })),
    ),
  ),
]

/** Of the open platform: unlike its neighbours among the marketing paths, it answers 1 for success. */
export const showActivityEndpoint = route(
  'get',
  'renren-fast/generator/activityinfo/updateIsShow1/:id/:isShow1',
  storeEditors,
  (call) => {
    if (!own(call, 'activities', call.params.id)) return refuse('该活动不存在或已删除')
    call.collection('activities').patch(call.params.id, { isShow1: call.params.isShow1 === '1' ? '1' : '0' })
    return ok()
  },
)
