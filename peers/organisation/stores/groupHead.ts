import { allStores } from '../../common/organisation/access'
import { roleIds } from '../../common/organisation/defaultRoles'
import { blankClerk } from '../../common/organisation/records'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** Who signs in with a group's account; nobody while the group has no store to work in. */
export const groupHeadOf = ({ collection }: Studio, account: string | undefined) =>
  account ? collection('clerks').where({ account, isDel: 0 })[0] : undefined

/** Lets the head of a group in, who leads all its stores from the first. */
export function seatGroupHead(studio: Studio, storeGroupId: number) {
  const {
    accountName: account,
    passwordHash = '',
    status,
    managerName,
  } = studio.collection('storeGroups').find(storeGroupId)!
  const [store] = allStores(studio, { storeGroupId })
  if (!account || !store || groupHeadOf(studio, account)) return
  studio.collection('clerks').insert({
    ...blankClerk,
    ...{ storeId: store.id, name: managerName, account, passwordHash, status: status ?? 1 },
    roleIds: [roleIds.店长],
    createTime: momentText(),
  })
}
