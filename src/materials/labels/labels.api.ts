import { codeTable, type CodeOf } from '@/core/blocks'
import type { Api } from '@/core/request'
import * as codes from '@facts/content'

export const labelTypes = codeTable(codes.labelTypes, {
  public: '公共标签',
  store: '企业标签',
  personal: '个人标签',
})
export type LabelType = CodeOf<typeof labelTypes>

export interface MaterialLabel {
  labelId: number
  labelName: string
}

interface LabelNode extends MaterialLabel {
  /** None on the third level. */
  childrenList?: LabelNode[]
}

/** A level is named by the labels above it; 0 is the root. */
export const levelBelow = (labelType: LabelType, [firstClassId = 0, secondClassId = 0]: number[]) => ({
  labelType,
  firstClassId,
  secondClassId,
})
type Level = ReturnType<typeof levelBelow>

export const loadLabels = (service: Api, level: Level) =>
  service.anyCode.post<MaterialLabel[]>('studio/label/getListByParams', level)
export const loadLabelTree = (service: Api) =>
  service.anyCode.post<LabelNode[]>('studio/label/getLabelTree', { labelType: labelTypes.codes.store })
export const saveLabel = (service: Api, label: Level & { labelId: number | ''; labelName: string }) =>
  service.post('studio/label/save', label)
export const deleteLabel = (service: Api, labelId: number) => service.del(`studio/label/delByLabelId/${labelId}`)
