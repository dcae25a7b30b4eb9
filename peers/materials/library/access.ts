import { contentAudits } from '../../../facts/content'
import { allowed, isOperator } from '../../common/organisation/access'
import type { Call } from '../../kernel/endpoint'
import { labelBranch } from '../labels/catalogue'
import { auditFlag } from '../pages'
import type { Material } from './records'

type Row = Readonly<Material>

export const mayAudit = (call: Call) => isOperator(call) || allowed(call, auditFlag)

/** A store finds its own, and what the others offer once it has passed. */
export const isFound = ({ store }: Call, { storeId, isSync, auditStatus }: Row) =>
  storeId === store.id || (isSync === 1 && auditStatus === contentAudits.passed)

/** Whether a material bears a label of the store, or one below it. Those of other stores are known by their names. */
export function bears(call: Call, labelId: unknown) {
  const labels = call.collection('labels')
  const label = labels.find(labelId)
  const branch = label?.storeId === call.store.id ? labelBranch(call, label) : []
  const names = new Set(branch.map(({ labelName }) => labelName))
  return ({ labelIds }: Row) =>
    labelIds.some((id) => {
      const own = labels.find(id)
      return own && (own.storeId === call.store.id ? branch.includes(own) : names.has(own.labelName))
    })
}
