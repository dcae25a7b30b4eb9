import { groupOrderSystem } from '@/common/apis'
import { withLists } from '@/core/request'
import type { ShowcaseCase, Switch } from '../../showcase.api'

/** A case in one class; 0 is none. */
export interface Collected {
  id: number
  classifyId: number
  createTime: string
  caseInfo: ShowcaseCase
}
interface Collection {
  list: Collected[]
  /** Whether the signed-in user may take something out. */
  canDelete: Switch
}

const path = (name: string) => `orderCollect/${name}`

export const loadCollected = async () =>
  withLists(
    await groupOrderSystem.get<Collection>(path('getCollectList'), undefined, { quiet: true }),
    'list',
    'pictureUrls',
    'videoUrls',
  )
export const collect = (caseId: number, classifyId: number) =>
  groupOrderSystem.post(path('addCollect'), { caseId, classifyId })
export const takeOut = (id: number) => groupOrderSystem.post(path('delCollect'), { id })
