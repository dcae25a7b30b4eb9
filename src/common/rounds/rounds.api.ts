import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { mapData, unlessRefused, type CallResult } from '@/core/request'
import { signedInUser } from '../session'
import { bookingKinds } from '../slots/kinds'
import { loadGroupStores } from '../stores/groupStores'
import { roundKeyOf, roundOf, storesOf, type ArrangedRound, type LaterWork, type RoundKey } from './round'

/** In whichever store of the group it lies: that one's way of booking is known with it, and no screen guesses it. */
export async function loadRound(round: RoundKey, { quiet = false } = {}): Promise<CallResult<ArrangedRound>> {
  const result = await erpApi.post<Partial<ArrangedRound> | null>(
    '/arrange/getOrderArrangeByOrderId',
    roundKeyOf(round),
    { fields: { orderType: 'number' }, quiet },
  )
  if (!result.ok || result.data) {
    const loaded = mapData(result, (sent) => roundOf(round, sent!))
    const isElsewhere = loaded.ok && storesOf(loaded.data).some((id) => id && id !== signedInUser().storeId)
    // where the list is kept from this user, the own store's way of booking stands for that one's
    const group = isElsewhere ? unlessRefused(await loadGroupStores({ quiet: true })) : undefined
    if (!group || group.ok) return loaded
    if (group.msg && !quiet) toast.error(group.msg)
    return { ...group, reply: undefined }
  }
  const msg = '拍摄安排没有加载出来，请稍后重试'
  if (!quiet) toast.error(msg)
  return { ok: false, why: 'failed', msg }
}

/** As `Row` is told of it: how far it is by now, whichever store has sold it. */
export const loadRoundRow = <Row extends object>(round: RoundKey) =>
  erpApi.post<Row>('sorvane/erpOrder/getOrderByGrowNum', roundKeyOf(round), { quiet: true })

interface SelectedRound extends RoundKey {
  selectStatus?: string | number | null
}

/**
 * How far the customer's selection is by now, or as it was known where the service doesn't say. Undefined while nobody can be
 * asked, and the user hears so.
 */
export async function selectStatusNow(known: SelectedRound) {
  const found = unlessRefused(await loadRoundRow<SelectedRound>(known))
  if (found.ok) return found.data?.selectStatus ?? known.selectStatus ?? ''
  if (found.msg) toast.error(found.msg)
  return undefined
}

export const saveLaterWork = (work: LaterWork) => erpApi.post('/arrange/updateOrderArrangeControl', work)

/** Somebody set, moved or emptied a time. */
export interface ChangeRecord {
  typeName?: string
  lastStartTime: string
  lastEndTime: string
  updateStartTime: string
  updateEndTime: string
  clerkName?: string
  createTime?: string
  remark?: string
}

export const loadChangeRecords = (query: RoundKey & PageRequest) =>
  erpApi.post<Page<ChangeRecord>>('/arrange/getChangeRecord', query)

const lookPaths = { fineLook: 'updateLookRefinerStatus', designLook: 'updateLookDesignerStatus' }

/** Marks a look as done: the appointment that the row names, or else all of the round. For `runAction`'s `send`. */
export const finishLook = (kind: keyof typeof lookPaths, row: RoundKey & { arrangeSubId?: number | '' }) =>
  erpApi.post(`/sorvane/photoControl/${lookPaths[kind]}`, {
    id: row.arrangeSubId,
    ...roundKeyOf(row),
    operatorType: 0,
    status: 1,
    type: bookingKinds[kind].arrangeSubType,
  })

/** Asked first, where nothing else makes sure that it is meant: the customer has accepted the work then. */
export const lookQuestion = ({ customerName }: { customerName: string }) => `确认${customerName}的看版已完成吗？`

/** The answer to a check of staff: `type` 0 when somebody is booked elsewhere or on leave, and `msg` says who. */
export interface ClashReply {
  type: number
  msg?: string
}

/** A check that says nothing has found nobody. */
export const isClash = (reply: ClashReply | null): reply is ClashReply => Number(reply?.type ?? 1) === 0

/** Whether the user wants to save in spite of a clash. */
export const askDespite = (clash?: string) => ask(`${clash || '工作人员的时间有冲突'}, 是否继续?`)
