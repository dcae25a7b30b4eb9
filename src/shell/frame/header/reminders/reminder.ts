import { links } from '@/common/links'
import { codeTable } from '@/core/blocks'

/** An event around a customer resource that its staff should know of. */
export interface Reminder {
  id: number
  remindType: string
  remindContent: string
  remindTime: string
  customerId: number
  /** Null for a reminder without customer details. */
  firstStatusCode: string | null
  secondStatusName: string | null
  number: string | null
  channelName: string | null
  name: string | null
  mobile: string | null
  wechatNumber: string | null
}

export const remindTypes = codeTable({
  customerBooked: { code: '12', text: '客户预约档期' },
  importFailed: { code: '11', text: '导入失败' },
  newCustomer: { code: '1', text: '新客资' },
  overdue: { code: '2', text: '逾期跟进' },
  transferred: { code: '3', text: '客资转移' },
  toAllocate: { code: '4', text: '客资待分配' },
  toAudit: { code: '5', text: '客资待审核' },
  ordered: { code: '6', text: '成交订单' },
  approved: { code: '7', text: '审核通过' },
  sentBack: { code: '8', text: '审核打回' },
  duplicate: { code: '10', text: '重复客资' },
})

/** One reminder, or all of a kind; an empty kind stands for every kind. */
export type ReminderChoice = Pick<Reminder, 'id'> | Pick<Reminder, 'remindType'>

export const isAmong = (reminder: Reminder, which: ReminderChoice) =>
  'id' in which ? reminder.id === which.id : !which.remindType || String(reminder.remindType) === which.remindType

/** Where the reminder's customer is shown; the time makes the list open the same customer again. */
export const customerRoute = ({ customerId, firstStatusCode }: Reminder) => ({
  path: links.customers,
  query: firstStatusCode === null ? {} : { customerId, time: String(Date.now()) },
})
