import { auditStates, flowStatus } from '../../../facts/money'
import type { Staff } from '../orders/records'

export type MoneyStage = 'early' | 'middle' | 'late'

/** The flows that move an order's money, by status. The payments of service orders are early ones. */
export const orderFlowKinds: Record<number, { stage: MoneyStage; sign: 1 | -1 } | undefined> = {
  [flowStatus.whole]: { stage: 'early', sign: 1 },
  [flowStatus.earnest]: { stage: 'early', sign: 1 },
  [flowStatus.rest]: { stage: 'early', sign: 1 },
  [flowStatus.earlyRefund]: { stage: 'early', sign: -1 },
  [flowStatus.middle]: { stage: 'middle', sign: 1 },
  [flowStatus.middleRefund]: { stage: 'middle', sign: -1 },
  [flowStatus.late]: { stage: 'late', sign: 1 },
  [flowStatus.lateRefund]: { stage: 'late', sign: -1 },
}

/** Whether a flow takes money in for something (1) or gives some of that back (-1); 0 for what does neither. */
export function signOf({ status }: Pick<Flow, 'status'>) {
  if (status === flowStatus.recharge || status === flowStatus.otherIncome) return 1
  if (status === flowStatus.cardRefund || status === flowStatus.otherRefund) return -1
  return orderFlowKinds[status]?.sign ?? 0
}

/** By `collectionTypeId`. */
export const collectionTypes: Record<number, string> = {
  1: '订单定金',
  2: '订单尾款',
  3: '选片二销',
  5: '会员卡扣',
  6: '会员退款',
  7: '订单全款',
  10: '预约押金',
  11: '其他收入',
  12: '其他支出',
  15: '中期全款',
  16: '中期收款退款',
  17: '前期退款',
  18: '选片二销退款',
  19: '其他收入退款',
  20: '中期定金',
  21: '中期尾款',
  41: '前期充值',
  42: '加挑充值',
}

/** Every store has these methods; pages know the card's by its id. */
export const payMethods = {
  1001: '现金',
  1002: '微信',
  1003: '支付宝',
  1004: '银行卡',
  1010: '储值余额',
  1092: '会员卡',
}
/** The type of these methods in the store dictionaries. */
export const payMethodType = '4'
/** The type of the kinds of collection that a store keeps beside the usual ones. */
export const ownKindType = '5'

/** One person's part in a flow. */
export interface Share {
  id: number
  clerkId: number
  clerkName: string
  /** The post, not the role in the order; empty for a share that no setting gave. */
  clerkType: number | ''
  scenicName: string
  /** 1 the main person, in every kind of flow. */
  isMaster: number
  /** The amount that the ratio applies to. */
  amount: number
  /** In percent. */
  rate: number
  achievementAmount: number
  /** 0 as the settings gave it, 1 given when a stage was finished, 2 set by hand. */
  achievementType: number
  /** The service line that it is for, where lines are paid. */
  serviceId?: number
  /** The round whose work gave it; 0 where that of all rounds did. */
  growNum?: number
  /** Lists and salaries go by it. */
  allocatedAt: string
}

/** Money that a refund gave back: from which payment, and for which of the sales or lines that it paid, if it names any. */
export interface Returned {
  flowId: number
  itemId: number
  received: number
}

export const blankFlow = {
  /** 0 where the money is not an order's, or no card is involved. */
  orderId: 0,
  growNum: 1,
  memberId: 0,
  /** The add-on sale that a late payment is for; the deposit that an early one was. */
  tradeId: 0,
  /** The other income that it pays, and the subject of that or of an expense. */
  otherOrderId: 0,
  categoryId: 0,
  categoryName: '',
  categoryId2: 0,
  categoryName2: '',
  categoryId3: 0,
  categoryName3: '',
  /** Of expenses: the store that they are for, and who took the money. */
  subStoreId: 0,
  subStoreName: '',
  withdrawerId: 0,
  withdrawer: '',
  serialNumber: '',
  /** When it was entered, where somebody typed in when it was paid. */
  bookedTime: '',
  /** Of recharges: what the card gets, and the part of it that is a gift. A card refund may take a gift back. */
  chargeType: '',
  totalAmount: 0,
  giveAmount: 0,
  payMethodId: '',
  payMethod: '',
  payeeId: 0,
  payee: '',
  saleId: 0,
  saleName: '',
  remark: '',
  imgUrl: '',
  /** What of it went to which service line. */
  orderServices: [] as { serviceId: number; received: number }[],
  /** Of refunds. */
  returned: undefined as Returned[] | undefined,
  achievements: [] as Share[],
  /** Of refunds: somebody has decided from whom it is taken. Others are taken from whoever earned on the payments. */
  hasOwnShares: false,
  auditStatus: auditStates.open as number,
  /** 1: a refund that was voided. */
  cancelStatus: 0,
  /** When a deposit was returned or turned into a payment; it stays, or past months would lose it. */
  closedTime: '',
  /** When all was paid that it pays for, if a salary has counted it so: what is bought later doesn't change that. */
  paidUpAt: '',
}

/** Money that came or went. `received` is positive in refunds too. */
export type Flow = typeof blankFlow & {
  id: number
  storeId: number
  customerId: number
  status: number
  collectionTypeId: number
  collectionType: string
  received: number
  paymentTime: string
}

/** A refund that was voided gave nothing back. */
export const isVoided = ({ cancelStatus }: Pick<Flow, 'cancelStatus'>) => cancelStatus === 1

/** What a customer buys at or after the selection. */
export interface AddOnSale {
  id: number
  orderId: number
  growNum: number
  /** One of `saleKinds`. */
  collectedTypeId: number
  secondSaleTypeId: number
  secondSaleType: string
  productId: number | ''
  productName: string
  productPrice: number
  addProduct: string
  /** The products of the order that it asks for, each at what it cost on top of the package. */
  products?: { detailId: number; price: number }[]
  /** The price that was agreed. */
  receivables: number
  scenicId: number | ''
  scenicName: string
  payeeClerks: Staff[]
  createTime: string
}

/** What is on a card follows from the flows with its id as `memberId`. */
export interface MemberCard {
  id: number
  storeId: number
  customerId: number
  cardNumber: string
  name: string
  mobile: string
  chargeType: string
  createTime: string
  remark: string
  memberClerks: Staff[]
  /** A deleted card stays, because flows name it. */
  isDel: number
}

/** How a store splits one kind of income among its staff: by posts, or between the main person and the others. */
export interface SplitSetting {
  id: number
  storeId: number
  type: number
  /** 1 on. */
  status: number
  /** Where several held a post in the rounds of one order: 0 by the ratios, 1 evenly. */
  beforeType: number
  masterRate: number
  slaveRate: number
  settingItems: { clerkType: number; rate: number }[]
}

/** A store's own kind of add-on sale. */
interface SaleType {
  id: number
  storeId: number
  secondSaleType: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    flows: Flow
    addOnSales: AddOnSale
    memberCards: MemberCard
    splitSettings: SplitSetting
    saleTypes: SaleType
  }
}
