import { minutesAgo } from '../kernel/moments'
import type { Studio } from './index'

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
  { id: 182, moduleId: 8, actionName: '导出选片' },
  { id: 71, moduleId: 7, actionName: '新建订单' },
  { id: 72, moduleId: 7, actionName: '修改订单' },
  { id: 211, moduleId: 21, actionName: '转移客资' },
  { id: 311, moduleId: 31, actionName: '删除收款' },
]

const customers = ['王梓涵', '李沐宸', '张一诺', '刘思远', '陈可欣']
const done: [clerkId: number, actionId: number, content: string][] = [
  [2, 71, '新建订单，套系“百天成长记”'],
  [6, 15, '导入原片128张'],
  [13, 19, '导入初修片96张'],
  [15, 182, '导出选片'],
  [16, 26, '导入精修片24张'],
  [18, 30, '导入设计片12张'],
  [1, 72, '套系由“百天成长记”改为“周岁纪念册”'],
  [18, 151, '水晶相框产品厂家由美印工坊修改为晶艺制作'],
  [19, 211, '客资转移给邓子涵'],
  [1, 311, '删除重复录入的定金200.00元'],
  [17, 27, '导出精修片'],
]

export function seedOperationLog({ collection }: Studio) {
  for (const storeId of [1, 2]) {
    for (let index = 35; index >= 0; index--) {
      const [clerkId, actionId, content] = done[(index * storeId) % done.length]!
      const customer = index % customers.length
      // the other store's staff have their own ids
      const clerk = collection('clerks').find(storeId === 1 ? clerkId : 22 + (clerkId % 6))!
      collection('operationLog').insert({
        storeId,
        clerkId: clerk.id,
        clerkName: clerk.name,
        createTime: minutesAgo(25 + index * 210),
        moduleId: actions.find(({ id }) => id === actionId)!.moduleId,
        actionId,
        content,
        orderId: customer + 1,
        orderNum: `SV26${String(storeId * 1000 + customer + 1)}`,
        growNum: `SV26${String(storeId * 1000 + customer + 1)}-1`,
        customerId: customer + 1,
        customerName: customers[customer]!,
        mobile: `1391111000${customer + 1}`,
      })
    }
  }
}
