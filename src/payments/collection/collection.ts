import { serverNow } from '@/common/serverNow'
import { signedInUser } from '@/common/session'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import type { Flow, Subject } from '../flow'
import { decimal, isAbove, isNumeric, type Amount } from '../money'

/** What every way of taking money asks for. */
export interface CollectionFields {
  /** The store that takes the money. */
  storeId: number
  collectionTypeId: number | string
  collectionType: string
  received: Amount
  payMethodId: string
  payMethod: string
  /** The last of the payees, whose names `payee` joins. */
  payeeId: number | ''
  payee: string
  paymentTime: string
  remark: string
  /** Addresses of pictures, joined. */
  imgUrl: string
  /** Of other income. */
  subject?: Subject
}

export function blankCollection(): CollectionFields {
  const { storeId, clerkId, clerkName } = signedInUser()
  return {
    storeId,
    collectionTypeId: '',
    collectionType: '',
    received: '',
    payMethodId: '',
    payMethod: '',
    payeeId: clerkId,
    payee: clerkName,
    paymentTime: formatDate(serverNow(), momentPattern),
    remark: '',
    imgUrl: '',
  }
}

export const fieldsOf = (flow: Flow): CollectionFields => ({
  storeId: flow.storeId,
  // other incomes may have none
  collectionTypeId: Number(flow.collectionTypeId) || '',
  collectionType: flow.collectionType,
  received: flow.received,
  payMethodId: String(flow.payMethodId ?? ''),
  payMethod: flow.payMethod,
  payeeId: flow.payeeId,
  payee: flow.payee,
  paymentTime: formatDate(flow.paymentTime, momentPattern),
  remark: flow.remark ?? '',
  imgUrl: flow.imgUrl ?? '',
  subject: flow.subject,
})

/** `owed` is undefined where nothing limits the amount. */
const faults = {
  notNumber: ({ received }) => received !== '' && !isNumeric(received),
  zero: ({ received }) => decimal(received).isZero(),
  negative: ({ received }) => isAbove(0, received),
  aboveOwed: ({ received }, owed) => owed !== undefined && isAbove(received, owed),
  noKind: ({ collectionTypeId }) => !collectionTypeId,
  noMethod: ({ payMethodId }) => !payMethodId,
  noTime: ({ paymentTime }) => !paymentTime,
} satisfies Record<string, (form: CollectionFields, owed?: Amount) => boolean>

/** A usual fault or one of the dialog's own, and how it is told. */
export type Check = [fault: keyof typeof faults | (() => boolean), kind: keyof typeof toast, text: string]

/** Tells the first fault. */
export function passes(checks: Check[], form: CollectionFields, owed?: Amount) {
  const failed = checks.find(([fault]) => (typeof fault === 'function' ? fault() : faults[fault](form, owed)))
  if (failed) toast[failed[1]](failed[2])
  return !failed
}
