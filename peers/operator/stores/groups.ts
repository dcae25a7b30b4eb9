import { groupPage, groupKeepers } from '../../common/callers'
import { allStores } from '../../common/organisation/access'
import { accountHolder } from '../../common/organisation/accounts'
import {
  blankGroupAccount,
  hashPassword,
  operatorStoreId,
  type Store,
  type StoreGroup,
} from '../../common/organisation/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { groupHeadOf, seatGroupHead } from '../../organisation/stores/groupHead'
import { joinGroup } from '../../organisation/stores/joinGroup'
import { franchiseStoreOf } from './franchiseStores'

const addressOf = ({ provinceName, cityName, countryName, address }: Partial<Store>) =>
  [...new Set([provinceName, cityName, countryName, address])].filter(Boolean).join('')

interface GroupWithStores {
  group: Readonly<StoreGroup>
  stores: Readonly<Store>[]
}

function groupRow({ group, stores }: GroupWithStores) {
  const { name, managerName, createTime, passwordHash: _, ...account } = { ...blankGroupAccount, ...group }
  const first = stores[0]
  return {
    ...account,
    name,
    storeChargePerson: managerName,
    storeChargePhone: first?.telephone ?? '',
    storeAddress: addressOf(account) || addressOf(first ?? {}),
    storeNum: stores.length,
    storeStatus: account.status ? '正常' : '禁用',
    createdTime: createTime,
  }
}

interface GroupForm {
  id?: number
  groupName?: string
  groupUserName?: string
  accountName?: string
  accountPassword?: string
  storeAddress?: string
  status?: number
}

const { passwordHash: _, ...accountForm } = blankGroupAccount

function saveGroup(call: Call<GroupForm>) {
  const groups = call.collection('storeGroups')
  const { id, groupName: name, groupUserName: managerName, accountName, accountPassword, storeAddress } = call.body
  const stored = id ? groups.find(id) : undefined
  if (id && !stored) return gone()
  if (!name || !managerName || !accountName) return refuse('请把集团账号填写完整')
  if (!accountPassword && !stored?.accountName) return refuse('密码不能为空')
  if (groups.where({ name }).some((other) => other !== stored)) return refuse(`集团“${name}”已存在`)
  const head = groupHeadOf(call, stored)
  const isTaken =
    groups.where({ accountName }).some((other) => other !== stored) ||
    (accountName !== head?.account && accountHolder(call, accountName))
  if (isTaken) return refuse('该账号已被使用')

  const status = Number(call.body.status ?? 1)
  const group = groups.save({
    ...(stored ?? { logoUrl: '', createTime: momentText() }),
    ...saveForm(call.body, accountForm),
    name,
    managerName,
    accountName,
    address: storeAddress ?? '',
    status,
    ...(accountPassword && { passwordHash: hashPassword(accountPassword) }),
  })
  if (head) {
    const { passwordHash = head.passwordHash } = accountPassword ? group : {}
    call.collection('clerks').patch(head.id, { name: managerName, account: accountName, status, passwordHash })
    if (!status || accountPassword) call.collection('sessions').removeWhere({ clerkId: head.id })
  }
  seatGroupHead(call, group.id)
  return ok(null, '保存成功')
}

const gone = () => refuse('该集团不存在或已删除')

/** Groups of stores, each with the account of its head. The operator's own isn't among them. */
export const groupEndpoints = [
  route('post', 'sorvane/storeGroup/list', groupPage, (call) => {
    const own = call.collection('stores').find(operatorStoreId)!.storeGroupId
    const all = call
      .collection('storeGroups')
      .all()
      .filter(({ id }) => id !== own)
      .toReversed()
      .map((group): GroupWithStores => ({ group, stores: allStores(call, { storeGroupId: group.id }) }))
    const inRegion =
      (level: 'province' | 'city' | 'country') =>
      ({ group, stores }: GroupWithStores, code: string) =>
        [group, ...stores].some((place) => place[level] === code)
    const found = filterRows(all, call.body, {
      storeName: ({ group, stores }, text) => mentions(text, group.name, ...stores.map((store) => store.name)),
      province: inRegion('province'),
      city: inRegion('city'),
      country: inRegion('country'),
    })
    const page = pageOf(found, call.body)
    return ok({ ...page, content: page.content.map(groupRow) })
  }),
  route('post', 'sorvane/storeGroup/save', groupKeepers, saveGroup),
  route('delete', 'sorvane/storeGroup/delete/:id', 'groupAccounts_delete', (call) => {
    const group = call.collection('storeGroups').find(call.params.id)
    if (!group) return gone()
    if (allStores(call, { storeGroupId: group.id }).length) return refuse('该集团还有门店，不能删除')
    call.collection('storeGroups').remove(group.id)
    return ok(null, '删除成功')
  }),
  route<{ storeGroupId?: number; storeId?: number; typeId?: number }>(
    'post',
    'sorvane/storeGroup/relate',
    groupKeepers,
    (call) => {
      const { collection, body } = call
      const group = collection('storeGroups').find(body.storeGroupId)
      const store = franchiseStoreOf(call, body.storeId)
      if (!group) return gone()
      if (!store) return refuse('该门店不存在或已删除')
      joinGroup(call, store, group.id, body.typeId ?? store.typeId)
      return ok(null, '关联成功')
    },
  ),
]
