import type { Stage } from '../stages'
import type { RoundState } from './stageReset.api'

export interface Reset {
  /** The list that offers it, by whose rights. */
  list: Stage['key']
  /** The `status` of its requests. */
  number: number
  status: keyof RoundState & `${string}Status`
  date: keyof RoundState & `${string}Date`
  label: string
  doneText: string
  /** Whose shares may go with it; the selection's stay. */
  earners?: string
}

const retouchers = '精修师、精修看版师'
const designers = '设计师、设计看版师'

/** The work that can be taken back, or given another finish time. */
// prettier-ignore
export const resets: Reset[] = [
  { list: 'takePhotos', number: 0, status: 'photographerStatus', date: 'photographerUploadDate', label: '拍摄状态', doneText: '已拍摄', earners: '摄影师、化妆师、引导师及助理' },
  { list: 'retouching', number: 1, status: 'beginnerStatus', date: 'beginnerUploadDate', label: '初修状态', doneText: '已初修', earners: '初修师' },
  { list: 'choosePhotosList', number: 2, status: 'selectStatus', date: 'selectFinishDate', label: '选片状态', doneText: '已选片' },
  { list: 'exquisiteRepair', number: 3, status: 'refinerStatus', date: 'refinerUploadDate', label: '精修状态', doneText: '已精修', earners: retouchers },
  { list: 'design', number: 4, status: 'designerStatus', date: 'designerUploadDate', label: '设计状态', doneText: '已设计', earners: designers },
  { list: 'exquisiteRepair', number: 5, status: 'lookRefinerStatus', date: 'lookRefinerFinishDate', label: '精修看版状态', doneText: '看版完成', earners: retouchers },
  { list: 'design', number: 6, status: 'lookDesignerStatus', date: 'lookDesignerFinishDate', label: '设计看版状态', doneText: '看版完成', earners: designers },
]

export const resetTitles = { status: '重置完成状态', date: '重置完成时间' }
export type ResetKind = keyof typeof resetTitles
