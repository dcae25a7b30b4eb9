import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { actions } from '../../common/operationLog'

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
