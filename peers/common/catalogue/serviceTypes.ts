/** A kind of service that a store sells, and what its orders ask for. */
export interface ServiceTypeRecord {
  id: number
  storeId: number
  /** The store that it was shared from; the own one otherwise. */
  sourceStoreId: number
  serviceName: string
  /** Its business kind. */
  serviceType: number
  serviceCode: string
  /** What the two customers of an order are called. */
  womanNamed: string
  manNamed: string
  isShowMarryDate: number
  isShowExpectedDay: number
  isShowAddChild: number
  isShowSecondMan: number
  isShowServiceInfo: number
  isShowClothingDate: number
  /** 1 enabled, 0 disabled. */
  status: number
  /** 1: deleted. The record stays, because orders and packages show the name. */
  isDel?: number
}

const parents = { womanNamed: '妈妈', manNamed: '爸爸' }
const couple = { womanNamed: '新娘', manNamed: '新郎' }
const adults = { womanNamed: '女士', manNamed: '先生' }

/** What service types may be about, with the usual names of its customers. */
export const businessTypes = [
  { serviceType: 0, serviceName: '儿童', serviceCode: 'CHILD', ...parents },
  { serviceType: 1, serviceName: '婚纱', serviceCode: 'WEDDING', ...couple },
  { serviceType: 2, serviceName: '孕妇', serviceCode: 'PREGNANT', ...parents },
  { serviceType: 3, serviceName: '写真', serviceCode: 'PORTRAIT', ...adults },
  { serviceType: 4, serviceName: '服务', serviceCode: 'SERVICE', ...adults },
  { serviceType: 5, serviceName: '爱婴', serviceCode: 'BABYCARE', ...parents },
  { serviceType: 6, serviceName: '全家福', serviceCode: 'FAMILY', ...adults },
  { serviceType: 7, serviceName: '亲子', serviceCode: 'PARENTCHILD', ...parents },
]

export const blankServiceType = {
  serviceName: '',
  serviceType: -1,
  serviceCode: '',
  womanNamed: '',
  manNamed: '',
  isShowMarryDate: 0,
  isShowExpectedDay: 0,
  isShowAddChild: 0,
  isShowSecondMan: 0,
  isShowServiceInfo: 0,
  isShowClothingDate: 0,
}

declare module '../../kernel/records' {
  interface RecordKinds {
    serviceTypes: ServiceTypeRecord
  }
}
