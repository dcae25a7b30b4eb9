import { allowed, holdersOf, type Caller } from '../../common/organisation/access'
import { refuse, type Answer } from '../../kernel/endpoint'

/** By which rights are given and taken: what a store loses here, nobody in it could bring back. */
const keys = { 角色管理: 'role_edit', 角色权限: 'administratorlist_auth' }

/**
 * Makes a change of somebody's rights, and takes it back where nobody could give rights in the store any more: neither its
 * own staff nor the user, who may lead another one.
 */
export function unlessLockedOut(
  call: Caller,
  storeId: number,
  change: () => void,
  takeBack: () => void,
): Answer | undefined {
  const { collection } = call
  function isHeld(right: string) {
    const user = {
      collection,
      clerk: collection('clerks').find(call.clerk.id)!,
      store: collection('stores').find(storeId)!,
    }
    return allowed(user, right) || holdersOf(call, storeId, right).length > 0
  }
  const heldKeys = () => Object.entries(keys).filter(([, right]) => isHeld(right))
  const before = heldKeys()
  change()
  const after = heldKeys()
  if (after.length === before.length) return undefined
  takeBack()
  const lost = before.filter(([name]) => !after.some(([kept]) => kept === name)).map(([name]) => `“${name}”`)
  return refuse(`本店没有其他人能使用${lost.join('和')}，请先授权给另一名员工`)
}
