import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { caseScreens } from '../pages'

const noGroup = refuse('该标签分组不存在或已删除')

const endpoints = [
  route('get', 'orderLabelClass/findList', caseScreens, ({ collection, store }) => {
    const labelList = (labelClassId: number) => collection('caseLabels').where({ labelClassId })
    const own = collection('labelGroups').where({ storeId: store.id })
    return ok(own.map((group) => ({ ...group, labelList: labelList(group.id) })))
  }),
  route<{ labelClassName?: string }>('post', 'orderLabelClass/add', caseScreens, ({ collection, store, body }) => {
    if (!body.labelClassName) return refuse('请输入分组名称')
    collection('labelGroups').insert({ storeId: store.id, labelClassName: body.labelClassName })
    return ok()
  }),
  route<{ id?: number; labelClassName?: string }>('post', 'orderLabelClass/edit', caseScreens, (call) => {
    const { id, labelClassName } = call.body
    const group = own(call, 'labelGroups', id)
    if (!group) return noGroup
    if (!labelClassName) return refuse('请输入分组名称')
    call.collection('labelGroups').patch(group.id, { labelClassName })
    return ok()
  }),
  // its labels go with it; cases show only labels that are there
  route('post', 'orderLabelClass/delete', caseScreens, (call) => {
    const group = own(call, 'labelGroups', call.body.id)
    if (!group) return noGroup
    const labels = call.collection('caseLabels')
    for (const { id } of labels.where({ labelClassId: group.id })) labels.remove(id)
    call.collection('labelGroups').remove(group.id)
    return ok()
  }),

  /** All labels, with a mark on those that a case carries. */
  route('post', 'orderLabel/findList', caseScreens, (call) => {
    const chosen = own(call, 'showcaseCases', call.body.id)?.labelIds ?? []
    const labelsOf = (labelClassId: number) =>
      call
        .collection('caseLabels')
        .where({ labelClassId })
        .map((label) => ({ ...label, isSelected: Number(chosen.includes(label.id)) }))
    const groups = call.collection('labelGroups').where({ storeId: call.store.id })
    return ok(groups.map((group) => ({ ...group, orderLabelVoList: labelsOf(group.id) })))
  }),
  route('post', 'orderLabel/findListByLabelClass', caseScreens, (call) => {
    const group = own(call, 'labelGroups', call.body.labelClassId)
    return group ? ok(call.collection('caseLabels').where({ labelClassId: group.id })) : noGroup
  }),
  route<{ labelName?: string; labelClassId?: number }>('post', 'orderLabel/add', caseScreens, (call) => {
    const { labelName, labelClassId } = call.body
    const group = own(call, 'labelGroups', labelClassId)
    if (!group) return noGroup
    if (!labelName) return refuse('请输入标签名称')
    call.collection('caseLabels').insert({ storeId: call.store.id, labelClassId: group.id, labelName })
    return ok()
  }),
  route<{ ids?: number[] }>('post', 'orderLabel/delLabels', caseScreens, (call) => {
    const labels = (call.body.ids ?? []).flatMap((id) => own(call, 'caseLabels', id) ?? [])
    if (!labels.length) return refuse('该标签不存在或已删除')
    for (const { id } of labels) call.collection('caseLabels').remove(id)
    return ok()
  }),
]

export const caseLabels: Area = {
  name: 'caseLabels',
  endpoints: { groupOrderSystem: endpoints },
}
