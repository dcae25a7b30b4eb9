import type { LocationQueryRaw } from 'vue-router'
import { activityKinds, isOrderKind } from '@/common/activities'
import { signedInUser } from '@/common/session'
import { codeTable } from '@/core/blocks'
import * as codes from '@facts/marketing'
import { paths } from '../paths'

export const activityStates = codeTable(codes.activityStates, {
  toCome: { text: '未开始', color: 'warning' },
  running: { text: '进行中', color: 'success' },
  over: { text: '已结束', color: 'info' },
})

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

const { groupBuy, enrolment, pictures, flashSale, preview, invitation, film, album, paidInvitation } =
  activityKinds.codes
const filterKinds = [invitation, paidInvitation, film, preview, album, groupBuy, enrolment, pictures, flashSale]

/** The kinds that the list is filtered by, in this order. */
export function offeredKinds() {
  const kinds = filterKinds.filter((kind) => !hasOnlyOrderKinds() || isOrderKind(kind))
  return kinds.map((value) => ({ value, label: activityKinds.text(value) }))
}
/** One store has no others. */
export const hasOnlyOrderKinds = () => Number(signedInUser().storeId) === 3728

type Editor = [path: string, idKey: 'id' | 'activityId']
const editors: Record<number, Editor> = {
  [preview]: [paths.previewEditor, 'activityId'],
  [invitation]: [paths.invitationEditor, 'id'],
  [film]: [paths.filmEditor, 'id'],
  [album]: [paths.albumEditor, 'activityId'],
  [paidInvitation]: [paths.invitationEditor, 'id'],
}

/** Where an activity is edited; undefined for kinds that have no editor. */
export function editorOf({ id, activityType }: Pick<ActivityRow, 'id' | 'activityType'>) {
  const kind = Number(activityType)
  const [path, idKey] = editors[kind] ?? []
  if (path) return { path, query: { [idKey!]: id } as LocationQueryRaw }
  return isOrderKind(kind) ? { path: paths.orderEditor, query: { activityType: kind, activityId: id } } : undefined
}
