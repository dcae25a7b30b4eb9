import { storeApi } from '@/common/apis'
import type { StoreShare } from '@/common/sharing'
import { codeTable } from '@/core/blocks'

/** What a service type is about. */
export const businessKinds = codeTable({
  child: { code: 0, text: '儿童' },
  wedding: { code: 1, text: '婚纱' },
  maternity: { code: 2, text: '孕妇' },
  portrait: { code: 3, text: '写真' },
  services: { code: 4, text: '服务' },
  baby: { code: 5, text: '爱婴' },
  family: { code: 6, text: '全家福' },
  parentAndChild: { code: 7, text: '亲子' },
})

/** What the orders of a service type ask for. */
export const orderFields = {
  isShowMarryDate: '婚期',
  isShowExpectedDay: '预产期',
  isShowAddChild: '添加宝宝',
  isShowSecondMan: '第二联系人',
  isShowServiceInfo: '服务内容',
}
type OrderField = keyof typeof orderFields

/** A business kind that the service offers. */
interface BusinessType {
  serviceType: number
  serviceName: string
  serviceCode: string
}

type Switches = Record<OrderField, 0 | 1 | ''>
export interface ServiceTypeForm extends Switches {
  /** None in a new service type. */
  serviceId: number | ''
  serviceName: string
  /** The business kind, with its code. */
  serviceType: number | ''
  serviceCode: string
  /** What the two customers of an order are called: mother and father, bride and groom. */
  womanNamed: string
  manNamed: string
  storeId: number | ''
}

export interface ServiceTypeItem extends ServiceTypeForm {
  serviceId: number
  serviceType: number
  /** The store that it was shared from. */
  originStoreName: string
  /** 1 enabled. */
  status: 0 | 1
}

interface ServiceTypeShare {
  storeIds: number[]
  serviceTypeIds: number[]
  /** 1 replaces service types of the same name in the other stores. */
  isCover: 0 | 1
  /** Of the copies. */
  status: 0 | 1
  originStoreId: number
  originStoreName: string
}

/** The store's service types, disabled ones too. */
export const loadServiceTypes = () => storeApi.get<ServiceTypeItem[]>('/serviceType/findList')
export const loadBusinessTypes = () => storeApi.get<BusinessType[]>('/serviceType/getBusinessTypes')
export const saveServiceType = (form: ServiceTypeForm) => storeApi.post('/serviceType/save', form)
export const saveStatus = (serviceId: number, status: 0 | 1) =>
  storeApi.post('/serviceType/updateServiceTypeStatus', { status, serviceId }, { okText: '修改成功' })
export const deleteServiceType = (serviceId: number) => storeApi.post('/serviceType/delete', { serviceId })
export const shareServiceTypes = (share: ServiceTypeShare) =>
  storeApi.post<StoreShare[] | null>('/serviceType/sync', share)
