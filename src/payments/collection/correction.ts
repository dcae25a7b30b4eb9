import { takeInChanges } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { Flow, Subject } from '../flow'
import type { Earner } from '../shares/share'
import { fieldsOf, type CollectionFields } from './collection'

type Groups = readonly { earners: readonly Earner[] }[]

/** A payment as two corrections of it are compared: what belongs together is one field. */
export function correctionOf(fields: CollectionFields, memberId: number | null | undefined, groups: Groups) {
  const { collectionTypeId, collectionType, payMethodId, payMethod, payeeId, payee, ...others } = fields
  return {
    ...others,
    kind: { collectionTypeId, collectionType },
    method: { payMethodId, payMethod, memberId: memberId || undefined },
    payees: { payeeId, payee },
    shares: groups.map(({ earners }) =>
      earners.map(({ clerkId, clerkName, clerkType, percentage }) => ({
        clerkId,
        clerkName,
        clerkType,
        percentage: Number(percentage),
      })),
    ),
  }
}
export type Correction = ReturnType<typeof correctionOf>

const labels = {
  storeId: '收款门店',
  kind: '收款类别',
  received: '收款金额',
  method: '支付方式',
  payees: '收款人',
  paymentTime: '收款时间',
  remark: '备注',
  imgUrl: '图片',
  subject: '科目',
  shares: '业绩分配',
}
const texts = {
  kind: ({ collectionType }: Correction['kind']) => collectionType,
  method: ({ payMethod }: Correction['method']) => payMethod,
  payees: ({ payee }: Correction['payees']) => payee,
  subject: (subject?: Subject) => subject?.categoryName3 || subject?.categoryName2,
  shares: (groups: Correction['shares']) =>
    groups.flatMap((rows) => rows.map(({ clerkName, percentage }) => `${clerkName}${percentage}%`)).join('、'),
}

/**
 * A correction of a payment is saved whole: takes in what colleagues have changed of it since the user began. Undefined
 * when the user wants to look first, or its shares couldn't be read.
 */
export async function takeInPayment<Group extends Groups[number]>(
  was: Correction,
  mine: Correction,
  flow: Flow,
  load: () => Promise<CallResult<Group[]>>,
) {
  let groups: Group[] = []
  const taken = await takeInChanges({
    was,
    mine,
    async read() {
      const result = await load()
      if (!result.ok) return { ...result, reply: undefined }
      groups = result.data
      return { ...result, data: correctionOf(fieldsOf(flow), flow.memberId, groups) }
    },
    labels,
    texts,
    together: { storeId: ['kind', 'method', 'subject'] },
  })
  if (!taken) return undefined
  const { kind, method, payees, shares, ...others } = taken.mine
  const { memberId, ...paidBy } = method
  return {
    was: taken.was,
    fields: { ...others, ...kind, ...paidBy, ...payees } satisfies CollectionFields,
    memberId,
    /** The shares as colleagues have them, where the user hasn't changed any. */
    groups: shares === taken.was.shares ? groups : undefined,
  }
}
