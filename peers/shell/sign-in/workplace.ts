import { isLeader, storesOf } from '../../common/organisation/access'
import type { StoreGroup } from '../../common/organisation/records'
import { flagsOf, hidingRules, menuOf, shortcutsOf } from '../../common/organisation/shownMenu'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { enter, signInOf, userRecord } from './session'

/** A store group or a store to choose from. */
const card = ({ id, name, managerName, logoUrl, createTime }: Readonly<StoreGroup>, motif: Motif) => ({
  id,
  name,
  managerName,
  logoUrl: logoUrl || picture(motif),
  createTime,
})
const storeMotifs: Motif[] = ['child', 'couple', 'camera']

/** `searchType` of the header's shortcuts. */
const forHeader = '4'

/** Where somebody who has signed in may work, and what they may do there. */
export const workplaceEndpoints = [
  route('get', 'user/getGroupStoreList', 'everybody', (call) => {
    const groups = call.collection('storeGroups').where({ id: call.store.storeGroupId })
    return ok({
      groupList: isLeader(call, call.clerk) ? groups.map((group) => card(group, 'family')) : [],
      storeList: storesOf(call, call.clerk).map((store) => card(store, storeMotifs[store.storeType] ?? 'camera')),
    })
  }),
  route('get', 'sorvane/StoreClerk/switchBusiness', 'everybody', (call) => {
    const { userId, storeId } = call.query
    const store = storesOf(call, call.clerk).find(({ id }) => id === Number(storeId))
    if (!store || Number(userId) !== call.clerk.id) return refuse('您没有进入该门店的权限')
    return enter(call, call.clerk, store, signInOf(call))
  }),
  // the record as it is now: rights and addresses may have changed since the sign-in
  route('get', 'user/refreshUserInfo', 'everybody', (call) =>
    ok(userRecord(call, call.services, call.clerk, call.store, call.token)),
  ),
  route('get', 'sorvane/permissionList', 'everybody', (call) =>
    ok(
      call.query.searchType === forHeader
        ? shortcutsOf(call, call.clerk, call.store.id)
        : menuOf(call, call.clerk, call.store.id),
    ),
  ),
  route('get', 'sorvane/permission/getPermissionCss', 'everybody', (call) => {
    const authPer = flagsOf(call, call.clerk, call.store.id)
    return ok({ authPer, permissionCss: hidingRules(call, authPer) })
  }),
]
