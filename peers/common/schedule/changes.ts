import type { ChangeRecord } from './records'

/** Whether the customer got another time by it. A re-booking may also have changed only the staff, or left a remark. */
export const isNewTime = ({ lastStartTime, updateStartTime }: Readonly<ChangeRecord>) =>
  updateStartTime !== '' && updateStartTime !== lastStartTime

/** Spots that were changed together are one booking for the customer. The newest stands first. */
export const bookingsIn = (changes: readonly Readonly<ChangeRecord>[]) =>
  [
    ...new Map(
      changes.map((change) => [
        [change.orderId, change.growNum, change.type, change.createTime, change.updateStartTime, change.remark].join(),
        change,
      ]),
    ).values(),
  ].toReversed()
