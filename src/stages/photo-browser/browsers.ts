import {
  folderLines,
  isElsewhere,
  productLines,
  remarkLines,
  selectionParts,
  type Photo,
  type TileLine,
} from '@/common/photos'
import type { KnownRight } from '@facts/rights'
import { stages, type PhotoStage, type Stage } from '../stages'

export const photosOf = {
  shooting: stages.takePhotos.photoStage,
  firstRetouch: stages.retouching.photoStage,
  selection: stages.choosePhotosList.photoStage,
  fineRetouch: stages.exquisiteRepair.photoStage,
  design: stages.design.photoStage,
}
export const photoStageNames = ['原片', '初修片', '选片', '精修片', '设计片']

export const everyRepairCount = 6
export const repairCounts = [
  { code: everyRepairCount, text: '全部补修次数' },
  ...[1, 2, 3, 4, 5].map((code) => ({ code, text: `第${code}次补修` })),
]
export const selectionViews = [
  { code: selectionParts.picked, text: '选中的照片' },
  { code: selectionParts.inProducts, text: '入产品（待精修）照片' },
  { code: selectionParts.all, text: '全部' },
]

/** The `type` of the look at which customers ask for repairs of a stage's photos. */
export const lookOf = (stage: PhotoStage) =>
  ({ [photosOf.fineRetouch]: 1, [photosOf.design]: 2 } as Record<number, number | undefined>)[stage]

/** What the photo browser of a stage's list does otherwise than the others. */
export interface Browser {
  deleteRight: KnownRight
  /** Whether a deletion asks what becomes of the selection's copies. */
  feedsSelection?: true
  showsRawFiles?: true
  /** The browser shows the earlier stages too, and has repairs. */
  reviews?: { nothingToRepair: string }
  /** The large view saves its photo as a file. */
  savesPhotos?: true
  deleteQuestion?: string
  nothingToDelete?: string
  remarkLabel: string
}

export const browsers: Record<Stage['key'], Browser> = {
  takePhotos: { deleteRight: 'takePhotos_delete', feedsSelection: true, showsRawFiles: true, remarkLabel: '' },
  retouching: { deleteRight: 'retouching_delete', feedsSelection: true, remarkLabel: '员工备注：' },
  choosePhotosList: {
    deleteRight: 'choosePhotosList_select_pic',
    nothingToDelete: '请勾选需要删除的视频和照片',
    remarkLabel: '',
  },
  exquisiteRepair: {
    deleteRight: 'exquisiteRepair_delete',
    reviews: { nothingToRepair: '请选择要提交补修的照片' },
    remarkLabel: '员工备注：',
  },
  design: {
    deleteRight: 'design_delete',
    reviews: { nothingToRepair: '请选择要补修的照片' },
    savesPhotos: true,
    deleteQuestion: '此操作将删除该图片, 是否继续?',
    remarkLabel: '员工备注：',
  },
}

const warning = (isTrue: unknown, text: string): TileLine[] => (isTrue ? [{ text, tone: 'warning' }] : [])

export const linesOf = ({ remarkLabel, feedsSelection }: Browser, photo: Photo) => [
  ...folderLines(photo),
  ...(feedsSelection ? [] : productLines(photo)),
  ...remarkLines(photo.remark, remarkLabel),
  ...remarkLines(photo.customerRemark, '顾客备注：'),
  ...warning(photo.repairAsked, '待补修'),
  ...warning(photo.isUnclear, '同名，待确认'),
  ...warning(isElsewhere(photo), `来源门店：${photo.sourceStoreName}`),
]
