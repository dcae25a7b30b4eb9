import { callApi, get, post, requestGroupOrderSystem } from '@/core/request'
import type { LabelClass } from '@/common/case-labels'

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

export const loadLabelGroups = () => callApi<LabelGroup[]>(requestGroupOrderSystem, get('orderLabelClass/findList'))
export const saveLabelGroup = ({ id, labelClassName }: LabelGroupForm) =>
  id === ''
    ? callApi(requestGroupOrderSystem, post('orderLabelClass/add', { labelClassName }))
    : callApi(requestGroupOrderSystem, post('orderLabelClass/edit', { id, labelClassName }))
export const deleteLabelGroup = (id: number) => callApi(requestGroupOrderSystem, post('orderLabelClass/delete', { id }))

export const loadLabels = (labelClassId: number) =>
  callApi<Label[]>(requestGroupOrderSystem, post('orderLabel/findListByLabelClass', { labelClassId }))
export const addLabel = (label: Omit<Label, 'id'>) => callApi(requestGroupOrderSystem, post('orderLabel/add', label))
export const deleteLabels = (ids: number[]) => callApi(requestGroupOrderSystem, post('orderLabel/delLabels', { ids }))

/** All labels, to choose from for a case. */
export const loadLabelsToChoose = (id: number | '') =>
  callApi<LabelClass[]>(requestGroupOrderSystem, post('orderLabel/findList', { id }))
