import type { LocationQueryRaw } from 'vue-router'
import { activityKinds, isOrderKind } from '@/common/activities'
import { codeTable } from '@/core/blocks'
import { signedInUser } from '@/core/session'
import { paths } from '../paths'

export const activityStates = codeTable([
  { code: '3', text: '未开始', color: 'warning' },
  { code: '0', text: '进行中', color: 'success' },
  { code: '1', text: '已结束', color: 'info' },
])

/** An activity in the list. Its further fields are those of the columns that the service names. */
export interface ActivityRow {
  id: number
  activityType: number | string
  /** One of `activityStates`. */
  activityStatus: string
  shareTitle: string
  shareIco: string
  payAmount: number
  /** 1: it counts in the store's figures. */
  isStatistics: number
  /** 1: the user may edit it. */
  permissionUpdate: number
}

/** The kinds that the list is filtered by, in this order; one store makes only those below 10. */
export function offeredKinds() {
  const kinds = [11, 21, 12, 10, 14, 1, 3, 4, 5].filter((kind) => !hasOnlyOrderKinds() || isOrderKind(kind))
  return kinds.map((value) => ({ value, label: activityKinds.text(value) }))
}
export const hasOnlyOrderKinds = () => Number(signedInUser().storeId) === 3728

type Editor = [path: string, idKey: 'id' | 'activityId']
const editors: Record<number, Editor> = {
  10: [paths.previewEditor, 'activityId'],
  11: [paths.invitationEditor, 'id'],
  12: [paths.filmEditor, 'id'],
  14: [paths.albumEditor, 'activityId'],
  21: [paths.invitationEditor, 'id'],
}

/** Where an activity is edited; undefined for kinds that have no editor. */
export function editorOf({ id, activityType }: Pick<ActivityRow, 'id' | 'activityType'>) {
  const kind = Number(activityType)
  const [path, idKey] = editors[kind] ?? []
  if (path) return { path, query: { [idKey!]: id } as LocationQueryRaw }
  return isOrderKind(kind) ? { path: paths.orderEditor, query: { activityType: kind, activityId: id } } : undefined
}
