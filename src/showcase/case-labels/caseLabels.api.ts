import { groupOrderSystem } from '@/common/apis'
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

export const loadLabelGroups = () => groupOrderSystem.get<LabelGroup[]>('orderLabelClass/findList')
export const saveLabelGroup = ({ id, labelClassName }: LabelGroupForm) =>
  id === ''
    ? groupOrderSystem.post('orderLabelClass/add', { labelClassName })
    : groupOrderSystem.post('orderLabelClass/edit', { id, labelClassName })
export const deleteLabelGroup = (id: number) => groupOrderSystem.post('orderLabelClass/delete', { id })

export const loadLabels = (labelClassId: number) =>
  groupOrderSystem.post<Label[]>('orderLabel/findListByLabelClass', { labelClassId })
export const addLabel = (label: Omit<Label, 'id'>) => groupOrderSystem.post('orderLabel/add', label)
export const deleteLabels = (ids: number[]) => groupOrderSystem.post('orderLabel/delLabels', { ids })

/** All labels, to choose from for a case. */
export const loadLabelsToChoose = (id: number | '') =>
  groupOrderSystem.post<LabelClass[]>('orderLabel/findList', { id })
