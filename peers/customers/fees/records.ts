/** What a channel cost on one day. */
interface ChannelFee {
  id: number
  storeId: number
  channelId: number
  day: string
  amount: number
}

/** Whether a staff member wants a channel's row among the fees; without such a record it is shown. */
export interface FeeRowSetting {
  id: number
  clerkId: number
  rowId: number
  isVisible: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    channelFees: ChannelFee
    feeRowSettings: FeeRowSetting
  }
}
