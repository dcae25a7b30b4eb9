import { labelTypes } from '../../../facts/content'
import type { Label } from '../../common/customers/customer'
import { own } from '../../common/organisation/access'
import { crmRights, customersPage } from '../../customers/menu'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { labelsPage, materialPages } from '../pages'

type LabelType = Pick<Label, 'storeId' | 'labelType' | 'clerkId'>
function typeOf({ body, store, clerk }: Call): LabelType {
  const labelType = Number(body.labelType ?? labelTypes.store)
  return { storeId: store.id, labelType, ...(labelType === labelTypes.personal && { clerkId: clerk.id }) }
}

const levelOf = (call: Call) => ({
  ...typeOf(call),
  firstClassId: Number(call.body.firstClassId) || 0,
  secondClassId: Number(call.body.secondClassId) || 0,
})

export const labelRow = ({ id, ...label }: Readonly<Label>) => ({ ...label, labelId: id })

/** A label with all below it. */
export const labelBranch = ({ collection }: Studio, { id, storeId, labelType }: Readonly<Label>) =>
  collection('labels')
    .where({ storeId, labelType })
    .filter((label) => [label.id, label.firstClassId, label.secondClassId].includes(id))

/** Labels of the third level have no list of others. */
function treeBelow({ collection }: Studio, type: LabelType, parents: number[] = []): object[] {
  const [firstClassId = 0, secondClassId = 0] = parents
  return collection('labels')
    .where({ ...type, firstClassId, secondClassId })
    .map(({ id, labelName }) => ({
      labelId: id,
      labelName,
      ...(parents.length < 2 && { childrenList: treeBelow({ collection }, type, [...parents, id]) }),
    }))
}

function ownLabel(call: Call, id: unknown) {
  const label = own(call, 'labels', id)
  return label?.clerkId === undefined || label.clerkId === call.clerk.id ? label : undefined
}

const gone = refuse('该标签已被删除')

function save(call: Call) {
  const labels = call.collection('labels')
  const stored = call.body.labelId ? ownLabel(call, call.body.labelId) : undefined
  if (call.body.labelId && !stored) return gone
  const labelName = String(call.body.labelName ?? '').trim()
  if (!labelName) return refuse('请输入标签名称')
  const { storeId, labelType, clerkId, firstClassId, secondClassId } = stored ?? levelOf(call)
  const place = { storeId, labelType, firstClassId, secondClassId, ...(clerkId !== undefined && { clerkId }) }
  const parents = [firstClassId, secondClassId].filter(Boolean)
  if (parents.some((id) => ownLabel(call, id)?.labelType !== labelType)) return refuse('上级标签已被删除')
  if (labels.where({ ...place, labelName }).some(({ id }) => id !== stored?.id)) return refuse('该标签已存在')
  if (!stored) return ok(labels.insert({ ...place, labelName }).id)
  labels.patch(stored.id, { labelName })
  return ok(stored.id)
}

/** The store's catalogue, on the open platform. */
export const labelEndpoints = [
  route('post', 'studio/label/getListByParams', [customersPage, labelsPage, ...materialPages], (call) =>
    ok(call.collection('labels').where(levelOf(call)).map(labelRow)),
  ),
  route('post', 'studio/label/getLabelTree', [labelsPage, ...materialPages], (call) =>
    ok(treeBelow(call, typeOf(call))),
  ),
  route('post', 'studio/label/save', [crmRights.addLabel, labelsPage, ...materialPages], save),
  route('delete', 'studio/label/delByLabelId/:id', labelsPage, (call) => {
    const label = ownLabel(call, call.params.id)
    if (!label) return gone
    if (labelBranch(call, label).length > 1) return refuse('请先删除它的下级标签')
    call.collection('labels').remove(label.id)
    return ok()
  }),
]
