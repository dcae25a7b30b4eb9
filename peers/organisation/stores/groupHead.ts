import { staffStates } from '../../../facts/organisation'
import { allStores } from '../../common/organisation/access'
import { accountHolder } from '../../common/organisation/accounts'
import { roleIds } from '../../common/organisation/defaultRoles'
import { blankClerk, type Clerk, type StoreGroup } from '../../common/organisation/records'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { dismiss } from '../staff/leaving'

/**
 * Who signs in with a group's account; nobody while the group has no store to work in, though somebody elsewhere may have
 * taken the account meanwhile. `formerStoreId` has just left the group.
 */
export function groupHeadOf(studio: Studio, group: Readonly<StoreGroup> | undefined, formerStoreId?: number) {
  const holder = accountHolder(studio, group?.accountName)
  const isInGroup = studio.collection('stores').find(holder?.storeId)?.storeGroupId === group?.id
  return holder && (isInGroup || holder.storeId === formerStoreId) ? holder : undefined
}

/** Lets the head of a group in, who leads all its stores from the first. */
export function seatGroupHead(studio: Studio, storeGroupId: number) {
  const {
    accountName: account,
    passwordHash = '',
    status,
    managerName,
  } = studio.collection('storeGroups').find(storeGroupId)!
  const [store] = allStores(studio, { storeGroupId })
  if (!account || !store || accountHolder(studio, account)) return
  studio.collection('clerks').insert({
    ...blankClerk,
    storeId: store.id,
    name: managerName,
    account,
    passwordHash,
    status: status ?? staffStates.atWork,
    roleIds: [roleIds.店长],
    createTime: momentText(),
  })
}

/**
 * After staff pages have changed or deleted somebody: a head's group has the same account, which would else let in whoever
 * has left, or has given up the number, with the group's next store.
 */
export function followHead({ collection }: Studio, { id, account, storeId }: Readonly<Clerk>) {
  const group = collection('storeGroups').find(collection('stores').find(storeId)?.storeGroupId)
  if (!group || group.accountName !== account) return
  const { name: managerName, account: accountName, status, isDel } = collection('clerks').find(id)!
  const now = isDel ? { accountName: '', passwordHash: '' } : { managerName, accountName, status }
  collection('storeGroups').patch(group.id, now)
}

/**
 * After a store has left its group, or is closed: the group's head works on in another of its stores. A group that was made
 * for the store alone ends. Gives the stores that are left.
 */
export function settleGroup(studio: Studio, group: Readonly<StoreGroup>, goneStoreId: number) {
  const { collection } = studio
  const left = allStores(studio, { storeGroupId: group.id })
  const [next] = left
  const head = groupHeadOf(studio, group, goneStoreId)
  if (head?.storeId === goneStoreId && next) collection('clerks').patch(head.id, { storeId: next.id })
  if (head && !next) {
    collection('storeGroups').patch(group.id, { passwordHash: head.passwordHash }) // for the group's next store
    dismiss(studio, head)
  }
  if (!next && !group.accountName) collection('storeGroups').remove(group.id)
  return left
}
