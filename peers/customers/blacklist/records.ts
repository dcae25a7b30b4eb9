import type { Studio } from '../../kernel/records'

export interface BlockedCustomer {
  id: number
  storeId: number
  name: string
  phone: string
  remark: string
  createTime: string
}

export const isBlacklisted = ({ collection }: Studio, storeId: number, phone: string) =>
  collection('blacklist').where({ storeId, phone }).length > 0

declare module '../../kernel/records' {
  interface RecordKinds {
    blacklist: BlockedCustomer
  }
}
