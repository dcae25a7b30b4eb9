import { photoStages } from '../../facts/photos'
import type { RoleName } from '../common/organisation/defaultRoles'
import type { Button, Page } from '../common/page'

export const resets: Record<string, Button> = {
  resetStatus: { name: '重置完成状态', roles: [] },
  resetTime: { name: '重置完成时间', roles: [] },
}

const photoButtons = (roles: RoleName[]): Record<string, Button> => ({
  import: { name: '导入', roles },
  pushYun: '上传云端',
  delete: { name: '删除照片', roles },
  ...resets,
})

const page = (name: string, url: string, sort: number, roles: RoleName[], buttons: Page['buttons']): Page => ({
  directory: '流程',
  name,
  url,
  sort,
  roles,
  buttons,
})

export const stageListsMenu: Page[] = [
  page(
    '拍照',
    '/takePhotos',
    10,
    ['前台', '摄影师', '摄影助理', '化妆师', '引导师'],
    photoButtons(['前台', '摄影师', '摄影助理']),
  ),
  page('初修', '/retouching', 20, ['初修师', '摄影师'], photoButtons(['初修师', '摄影师'])),
  page('精修', '/exquisiteRepair', 40, ['精修师', '看版师'], {
    ...photoButtons(['精修师']),
    refiner_import: { name: '看版结束后导入', roles: [] },
    LookRefiner: '看版完成',
    rephotograph: '重拍',
    arrangeWork: '安排工作',
  }),
  page('设计', '/design', 50, ['设计师', '看版师'], {
    ...photoButtons(['设计师']),
    send: '发片取件',
    LookDesign: '看版完成',
    rephotograph: '重拍',
    arrangeWork: '安排工作',
  }),
  page('数码设计', '/digitalDesign', 55, ['初修师', '精修师', '设计师'], {
    arrange_work: { name: '安排工作', roles: ['设计师'] },
    remarks: '备注',
  }),
]

const photoLists: Partial<Record<string, string>> = {
  [photoStages.shooting]: 'takePhotos',
  [photoStages.beginner]: 'retouching',
  [photoStages.refiner]: 'exquisiteRepair',
  [photoStages.designer]: 'design',
}

type PhotoRight = 'import' | 'pushYun' | 'delete' | 'resetStatus'

/** The right to do something with the photos of one stage; empty for a stage that has none. */
export function stageRight(stage: unknown, name: PhotoRight) {
  const list = photoLists[String(stage)]
  return list ? `${list}_${name}` : ''
}

const onAnyStage = (name: PhotoRight) => Object.values(photoLists).map((list) => `${list}_${name}`)

// For endpoints that serve all stages: the one sent names the right that counts.
export const importers = onAnyStage('import')
export const cloudPushers = onAnyStage('pushYun')
export const photoRemovers = onAnyStage('delete')
