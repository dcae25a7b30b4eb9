import { businessTypes, blankServiceType, type ServiceTypeRecord } from '../../common/catalogue/serviceTypes'
import type { Studio } from '../../kernel/records'

const babies = { isShowAddChild: 1, isShowSecondMan: 1 }
const demoServiceTypes: [storeId: number, serviceName: string, kind: number, fields: Partial<ServiceTypeRecord>][] = [
  [1, '儿童摄影', 0, { ...babies, isShowServiceInfo: 1 }],
  [1, '孕妇摄影', 2, { isShowExpectedDay: 1, isShowSecondMan: 1 }],
  [1, '全家福', 6, { isShowAddChild: 1 }],
  [1, '亲子写真', 7, babies],
  [1, '新生儿上门', 5, { ...babies, isShowExpectedDay: 1 }],
  [1, '后期加购', 4, {}],
  [1, '闺蜜写真', 3, { sourceStoreId: 2, status: 0 }],
  [2, '婚纱摄影', 1, { isShowMarryDate: 1, isShowSecondMan: 1, isShowServiceInfo: 1, isShowClothingDate: 1 }],
  [2, '情侣写真', 3, { isShowSecondMan: 1 }],
  [2, '孕期纪念', 2, { isShowExpectedDay: 1 }],
  [3, '亲子写真', 7, babies],
]

export function seedServiceTypes({ collection }: Studio) {
  for (const [storeId, serviceName, kind, fields] of demoServiceTypes) {
    collection('serviceTypes').insert({
      ...blankServiceType,
      ...businessTypes[kind]!,
      serviceName,
      storeId,
      sourceStoreId: storeId,
      status: 1,
      ...fields,
    })
  }
}
