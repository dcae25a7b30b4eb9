import type { Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import type { RoundKey } from './orders/records'

/** What someone did to an order or a customer. */
export interface OperationEntry {
  id: number
  storeId: number
  clerkId: number
  clerkName: string
  createTime: string
  moduleId: number
  actionId: number
  content: string
  orderId: number
  orderNum: string
  growNum: string
  customerId: number
  customerName: string
  mobile: string
}

export const modules = [
  { id: 1, parentId: 0, moduleName: '订单' },
  { id: 7, parentId: 1, moduleName: '开单与修改' },
  { id: 8, parentId: 1, moduleName: '制作流程' },
  { id: 2, parentId: 0, moduleName: '客资' },
  { id: 21, parentId: 2, moduleName: '客资跟进' },
  { id: 3, parentId: 0, moduleName: '财务' },
  { id: 31, parentId: 3, moduleName: '收款' },
]

export const actions = [
  { id: 15, moduleId: 8, actionName: '导入原片' },
  { id: 16, moduleId: 8, actionName: '导出原片' },
  { id: 19, moduleId: 8, actionName: '导入初修片' },
  { id: 20, moduleId: 8, actionName: '导出初修片' },
  { id: 26, moduleId: 8, actionName: '导入精修片' },
  { id: 27, moduleId: 8, actionName: '导出精修片' },
  { id: 30, moduleId: 8, actionName: '导入设计片' },
  { id: 31, moduleId: 8, actionName: '导出设计片' },
  { id: 151, moduleId: 8, actionName: '更换厂家' },
  { id: 152, moduleId: 8, actionName: '产品发出' },
  { id: 153, moduleId: 8, actionName: '产品返工' },
  { id: 154, moduleId: 8, actionName: '产品到店' },
  { id: 155, moduleId: 8, actionName: '产品邮寄' },
  { id: 156, moduleId: 8, actionName: '产品收件' },
  { id: 157, moduleId: 8, actionName: '产品取件' },
  { id: 158, moduleId: 8, actionName: '预约取件' },
  { id: 182, moduleId: 8, actionName: '导出选片' },
  { id: 71, moduleId: 7, actionName: '新建订单' },
  { id: 72, moduleId: 7, actionName: '修改订单' },
  { id: 211, moduleId: 21, actionName: '转移客资' },
  { id: 311, moduleId: 31, actionName: '删除收款' },
]

/** Notes what the user did to a round, or to a customer without any, in the log of the store that it was done in. */
export function logOperation(
  { collection, clerk }: Pick<Call, 'collection' | 'clerk'>,
  about: RoundKey | Pick<OperationEntry, 'customerId' | 'storeId'>,
  entry: Pick<OperationEntry, 'actionId' | 'content'> & { createTime?: string },
) {
  const isRound = 'orderId' in about
  const { storeId, customerId } = isRound ? collection('orders').find(about.orderId)! : about
  const { name: customerName, mobile } = collection('customers').find(customerId)!
  const orderId = isRound ? about.orderId : 0
  const orderNum = collection('orders').find(orderId)?.orderNum ?? ''
  const growNum = isRound ? String(about.growNum) : ''
  collection('operationLog').insert({
    storeId,
    orderId,
    orderNum,
    growNum,
    customerId,
    customerName,
    mobile,
    clerkId: clerk.id,
    clerkName: clerk.name,
    moduleId: actions.find(({ id }) => id === entry.actionId)!.moduleId,
    createTime: momentText(),
    ...entry,
  })
}

declare module '../kernel/records' {
  interface RecordKinds {
    operationLog: OperationEntry
  }
}
