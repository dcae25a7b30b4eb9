import { serverNow } from '@/common/serverNow'
import { signedInUser } from '@/common/session'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { addressesIn } from '@/core/helpers/texts'
import type { Subject } from '@/payments'
import { withSubject, type Entry } from './otherIncome.api'

/** What both kinds of money are entered with. */
export function blankEntry() {
  const { storeId, clerkId, clerkName } = signedInUser()
  return {
    storeId,
    subStoreId: '' as number | '',
    subStoreName: '',
    subject: null as Subject | null,
    mobile: '',
    /** The payer; of an expense, who takes the money. */
    customerId: '' as number | '',
    customerName: '',
    userType: '' as number | string,
    payeeId: clerkId as number | '',
    payee: clerkName,
    receivables: '' as number | string,
    received: '' as number | string,
    payMethodId: '',
    payMethod: '',
    paymentTime: formatDate(serverNow(), momentPattern),
    remark: '',
    pictures: [] as string[],
  }
}
export type EntryForm = ReturnType<typeof blankEntry>

/** An entry that is corrected. */
export function formOf(entry: Entry): EntryForm {
  const blank: EntryForm = { ...blankEntry(), payeeId: '', payee: '' }
  // nobody and nothing has the id 0 or none
  const known = Object.entries(blank).map(([field, empty]) => [field, entry[field as keyof Entry] || empty])
  const form = Object.fromEntries(known) as EntryForm
  return { ...form, subject: withSubject(entry).subject, pictures: addressesIn(entry.imgUrl) }
}

/** What colleagues may have changed of an expense meanwhile. */
export const labels = {
  storeId: '录入门店',
  subStoreId: '所属门店',
  subStoreName: '',
  subject: '科目',
  customerId: '',
  customerName: '取款人',
  payeeId: '',
  payee: '收款人',
  received: '支出金额',
  payMethodId: '',
  payMethod: '支付方式',
  paymentTime: '日期',
  remark: '备注',
  pictures: '图片',
}
export const subjectText = (subject: Subject | null) => subject?.categoryName3 || subject?.categoryName2
