import type { Reminder as ShownReminder } from '../../../src/shell/frame/header/reminders/reminder'

export interface Reminder extends ShownReminder {
  /** Whom it reminds. */
  clerkId: number
  /** 0 unread, 1 read. */
  status: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    reminders: Reminder
  }
}
