import type { OrderListDefinition, OrderRow, StageStatusField } from '@/common/order-lists'
import { remarkSteps } from '@/common/remarks'
import type { KnownRight } from '@facts/rights'

/** A round in the list of a stage. */
export interface StageRow
  extends
    OrderRow,
    Record<`${'origin' | 'begin' | 'refine' | 'design'}ImgCount`, number>,
    Partial<Record<`${'beginner' | 'refiner' | 'designer'}Id`, number | ''>> {
  /** Both are about the photos of the list's own stage. */
  pushYunStatus: number
  isImgExist: number
  /** The first spot's arrangement. */
  photoId: number | ''
  photoSchemeStatus: string
}

type Search = Pick<
  OrderListDefinition<OrderRow, object, never>,
  'columnType' | 'imgStatus' | 'step' | 'timeType' | 'timeType2' | 'clerkType' | 'storeTypeId' | 'todos'
>

/** The `status` of the photos of a stage, of its imports, pushes and tasks. */
export type PhotoStage = 0 | 1 | 2 | 3 | 4

export interface Stage {
  /** Names its route, and its rights begin with it. */
  key: 'takePhotos' | 'retouching' | 'choosePhotosList' | 'exquisiteRepair' | 'design'
  name: string
  photoStage: PhotoStage
  status: StageStatusField
  dueDate: `${'photographer' | 'beginner' | 'select' | 'refiner' | 'designer'}Date`
  remarkStep: string
  search: Search
  /** Its to-dos include what has no day yet, and choosing one ends the search that went before. */
  plansWork?: true
  /** The `orderArrangeStatus` codes that its list offers. */
  workStates?: readonly string[]
  /** The shooting itself: its photos come from spots, each with a crew of its own. */
  isShooting?: true
  /** Where its list arranges the work: the right to it, and where the photo control opens for it. */
  arranging?: { right: KnownRight; opensOn?: 'laterWork' }
  /** The right to have it shot again from there. */
  reshootRight?: KnownRight
  /** Customers come to whichever store of the group suits them: its list begins with all of these. */
  isOfGroup?: true
  /** Its list can be narrowed to urgent work. */
  filtersUrgent?: true
  /** Its photos are copied to other stores' image servers. */
  isSynced?: true
  /** Where its rows count the photos; the selection imports none. */
  photoCount?: Extract<keyof StageRow, `${string}ImgCount`>
}

/** The stages that a round runs through, in their order. */
// prettier-ignore
export const stages = {
  takePhotos: {
    key: 'takePhotos', name: '拍摄', photoStage: 0, status: 'photographerStatus', dueDate: 'photographerDate',
    remarkStep: remarkSteps.shooting, photoCount: 'originImgCount',
    isShooting: true, isSynced: true,
    search: { columnType: 3, imgStatus: '0', step: 0, timeType: 2, timeType2: 1, clerkType: 1, storeTypeId: '2', todos: { droppedBy: 'filter' } },
  },
  retouching: {
    key: 'retouching', name: '初修', photoStage: 1, status: 'beginnerStatus', dueDate: 'beginnerDate',
    remarkStep: remarkSteps.firstRetouch, photoCount: 'beginImgCount', workStates: ['1', '5', '6'],
    isSynced: true,
    search: { columnType: 4, imgStatus: '1', step: 1, timeType: 3, timeType2: 2, clerkType: 4, storeTypeId: '3', todos: {} },
  },
  choosePhotosList: {
    key: 'choosePhotosList', name: '选片', photoStage: 2, status: 'selectStatus', dueDate: 'selectDate',
    remarkStep: remarkSteps.selection, plansWork: true, isOfGroup: true,
    arranging: { right: 'choosePhotosList_saveOrderArrange' }, reshootRight: 'choosePhotosList_rephotograph',
    search: { columnType: 5, imgStatus: 2, step: 2, timeType: 4, timeType2: 3, clerkType: 5, storeTypeId: '4', todos: {} },
  },
  exquisiteRepair: {
    key: 'exquisiteRepair', name: '精修', photoStage: 3, status: 'refinerStatus', dueDate: 'refinerDate',
    remarkStep: remarkSteps.fineRetouch, photoCount: 'refineImgCount', workStates: ['2', '7', '8'],
    arranging: { right: 'exquisiteRepair_arrangeWork', opensOn: 'laterWork' }, isSynced: true,
    reshootRight: 'exquisiteRepair_rephotograph',
    search: { columnType: 6, imgStatus: '3', step: 3, timeType: 5, timeType2: 4, clerkType: 6, storeTypeId: '5', todos: {} },
  },
  design: {
    key: 'design', name: '设计', photoStage: 4, status: 'designerStatus', dueDate: 'designerDate',
    remarkStep: remarkSteps.design, photoCount: 'designImgCount', plansWork: true,
    workStates: ['3', '4', '9', '10', '11', '12'],
    arranging: { right: 'design_arrangeWork', opensOn: 'laterWork' }, filtersUrgent: true,
    reshootRight: 'design_rephotograph',
    search: { columnType: 7, imgStatus: '4', step: 4, timeType: 6, timeType2: 5, clerkType: 7, storeTypeId: '7', todos: { droppedBy: 'search' } },
  },
} as const satisfies Record<Stage['key'], Stage>

export type ImportingStage = Stage & (typeof stages)[Exclude<Stage['key'], 'choosePhotosList'>]
