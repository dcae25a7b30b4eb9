import type { Reminder as ShownReminder } from '../../../src/shell/frame/header/reminders/reminder'
import { masked } from '../../common/organisation/phones'
import { hidesPhonesFrom } from '../../customers/choices'
import type { Studio } from '../../kernel/records'

export interface Reminder extends ShownReminder {
  /** Whom it reminds. */
  clerkId: number
  /** 0 unread, 1 read. */
  status: number
}

/** A reminder as its reader may see it now: the right to read phones may have gone since. */
export function shown(studio: Studio, reminder: Readonly<Reminder>): Reminder {
  const clerk = studio.collection('clerks').find(reminder.clerkId)
  const storeId = studio.collection('customers').find(reminder.customerId)?.storeId ?? clerk?.storeId ?? 0
  const hidesPhone = reminder.mobile && hidesPhonesFrom(studio, clerk, storeId)
  return { ...reminder, mobile: hidesPhone ? masked(reminder.mobile) : reminder.mobile }
}

declare module '../../kernel/records' {
  interface RecordKinds {
    reminders: Reminder
  }
}
