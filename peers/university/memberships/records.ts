export const blankMembership = {
  userName: '',
  userVipAccount: '',
  vipBeginTime: '',
  vipEndTime: '',
  /** 2 pays, 3 belongs to the brand: what a course may ask for. */
  vipInfoId: 2,
}

/** Until when a store's staff may study what the operator offers. One a store at most. */
export type Membership = Readonly<typeof blankMembership> & { id: number; storeId: number }

export const blankVipOrder = {
  /** The store's manager. */
  userId: 0,
  account: '',
  /** 1 to 3; not to be taken for `vipInfoId`. */
  vipLevel: 0,
  vipName: '',
  /** 1 the first, 2 a renewal, 3 an upgrade. */
  type: 0,
  payTime: '',
  amount: 0,
  /** 0 entered by the operator, 1 from the mini-program, 2 from the members' system. */
  orderFrom: 0,
}

/** A membership was bought, prolonged or raised. */
export type VipOrder = Readonly<typeof blankVipOrder> & {
  id: number
  /** 1 paid. */
  status: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    memberships: Membership
    vipOrders: VipOrder
  }
}
