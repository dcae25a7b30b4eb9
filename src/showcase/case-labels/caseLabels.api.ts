import { callApi, get, post, groupOrderSystem } from '@/core/request'
import type { LabelClass } from './CaseLabelDialog.vue'

export interface Label {
  id: number
  labelName: string
  labelClassId: number
}

export interface LabelGroupForm {
  id: number | ''
  labelClassName: string
}

export interface LabelGroup extends LabelGroupForm {
  id: number
  labelList?: Label[] | null
}

export const loadLabelGroups = () => callApi<LabelGroup[]>(groupOrderSystem, get('orderLabelClass/findList'))
export const saveLabelGroup = ({ id, labelClassName }: LabelGroupForm) =>
  id === ''
    ? callApi(groupOrderSystem, post('orderLabelClass/add', { labelClassName }))
    : callApi(groupOrderSystem, post('orderLabelClass/edit', { id, labelClassName }))
export const deleteLabelGroup = (id: number) => callApi(groupOrderSystem, post('orderLabelClass/delete', { id }))

export const loadLabels = (labelClassId: number) =>
  callApi<Label[]>(groupOrderSystem, post('orderLabel/findListByLabelClass', { labelClassId }))
export const addLabel = (label: Omit<Label, 'id'>) => callApi(groupOrderSystem, post('orderLabel/add', label))
export const deleteLabels = (ids: number[]) => callApi(groupOrderSystem, post('orderLabel/delLabels', { ids }))

/** All labels, to choose from for a case. */
export const loadLabelsToChoose = (id: number | '') =>
  callApi<LabelClass[]>(groupOrderSystem, post('orderLabel/findList', { id }))
