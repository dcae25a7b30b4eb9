import { own } from '../../common/organisation/access'
import { ok, refuse, type Call } from '../../kernel/endpoint'

export const gone = () => refuse('该记录不存在或已被删除')

/** What is read back in place of a secret; sent back, it leaves the secret as it is. */
export const secretMask = '********'

export const bySort = (one: { sort: number | '' }, other: { sort: number | '' }) =>
  (one.sort || 10_000) - (other.sort || 10_000)

/** Deletes the store's record that the path names; for kinds on which nothing else rests. */
export const removing = (kind: 'growRules' | 'onlineForms' | 'robotTemplates') => (call: Call) => {
  if (!own(call, kind, call.params.id)) return gone()
  call.collection(kind).remove(call.params.id)
  return ok(null, '删除成功')
}
