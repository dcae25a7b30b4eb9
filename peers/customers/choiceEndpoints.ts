import { channelPages } from '../common/callers'
import { allowed, holdersOf, inGroup, outOfReach, reach } from '../common/organisation/access'
import { posts } from '../common/organisation/posts'
import { ok, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { crmDictTypes, type Channel } from './choices'
import { storedSetupOf } from './crmSetup'
import { crmRights } from './menu'
import { bySort } from './settings/common'
import { growCustomers } from './settings/growth'
import { countDown } from './settings/intentionPeriods'
import { stateColours } from './settings/stateColours'
import { staffTreeOf } from './staffTree'

const postsByUserType = [undefined, posts.developer, posts.purifier, posts.inviter, posts.salesman]

/** Who can have customers as developer (1), purifier, inviter or salesman (4). */
export function crmStaffOf(studio: Studio, storeId: number, userType: unknown) {
  const post = postsByUserType[Number(userType)]
  return (post ? holdersOf(studio, storeId, post) : []).map(({ id, name }) => ({ clerkId: id, clerkName: name }))
}

/** A is the keenest. */
const intentionLetter = (degree: number) => String.fromCodePoint('A'.codePointAt(0)! + degree - 1)

/** Big classes have the `type` 0 and can't be chosen; their channels have 1. */
export function channelTreeOf({ collection }: Studio, storeId: number, only: Partial<Channel> = {}) {
  const node = ({ id, channelName, status, parentId }: Channel) => ({
    id,
    name: channelName,
    status,
    type: parentId ? 1 : 0,
  })
  const { status } = only
  const channels = collection('channels')
  return channels
    .where({ storeId, parentId: 0, ...only })
    .toSorted(bySort)
    .map((bigClass) => {
      const subList = channels
        .where({ parentId: bigClass.id, ...(status && { status }) })
        .toSorted(bySort)
        .map((channel) => node({ ...channel, status: channel.status && bigClass.status }))
      return { ...node(bigClass), subList: subList.length ? subList : null }
    })
}

export const choiceEndpoints = [
  route('post', 'dict/list', 'everybody', ({ collection, store, body }) => {
    const only = { storeId: store.id, type: Number(body.type), ...(body.status !== 'all' && { status: 1 }) }
    return ok(collection('crmDicts').where(only).toSorted(bySort))
  }),
  route('get', 'setup/info', 'everybody', (call) => {
    // the demo studio has no night in which to do it
    growCustomers(call, call.store.id)
    countDown(call, call.store.id)
    return ok({ ...storedSetupOf(call, call.store.id), ...stateColours(call, call.store.id) })
  }),
  route('get', 'setup/storeInfo', 'everybody', ({ store: { province, city, country } }) =>
    ok({ province, city, country }),
  ),
  route('get', 'intention/info/:shotType', 'everybody', ({ collection, store, params }) =>
    ok(collection('intentions').where({ storeId: store.id, shotType: Number(params.shotType) })),
  ),
  route('get', 'channel/tree/list', 'everybody', (call) => {
    const { channelStatus, channelType } = call.query
    const only = {
      ...(channelStatus !== 'all' && { status: 1 }),
      ...(channelType && { channelType: Number(channelType) }),
    }
    const store = inGroup(call, call.query.storeId)
    return store ? ok(channelTreeOf(call, store.id, only)) : outOfReach()
  }),
  // what the analyses of a store's customers are narrowed by
  route('get', 'analyse/search/param', channelPages, (call) => {
    const { id: storeId } = reach(call, call.query.storeId) ?? {}
    if (!storeId) return outOfReach()
    const { collection } = call
    const degrees = new Set(
      collection('intentions')
        .where({ storeId })
        .map(({ intentionDegree }) => intentionDegree),
    )
    return ok({
      channelList: channelTreeOf(call, storeId),
      intentionList: [...degrees].sort((one, other) => one - other).map((id) => ({ id, name: intentionLetter(id) })),
      shotTypeList: collection('crmDicts')
        .where({ storeId, type: crmDictTypes.shotType, status: 1 })
        .toSorted(bySort)
        .map(({ id, dictName, dictCode }) => ({ id, dictName, value: dictCode })),
      clerkList: staffTreeOf(call, storeId),
    })
  }),
  route('get', 'systemUser/list', 'everybody', (call) => {
    const store = inGroup(call, call.query.storeId)
    return store ? ok(crmStaffOf(call, store.id, call.query.userType)) : outOfReach()
  }),
  route('get', 'systemUser/permission', 'everybody', (call) =>
    ok(Object.fromEntries(Object.entries(crmRights).map(([name, perms]) => [name, allowed(call, perms) ? 1 : 0]))),
  ),
]
