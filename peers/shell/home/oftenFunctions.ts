import { ok, refuse, route, type Call } from '../../kernel/endpoint'

interface AnyFunction {
  id: number
  name: string
  className: string
  /** Everybody has it. */
  isDefault?: boolean
}

const functions: AnyFunction[] = [
  { id: 1, name: '录入客资', className: 'icon-customer', isDefault: true },
  { id: 2, name: '新建订单', className: 'icon-order', isDefault: true },
  { id: 3, name: '收款', className: 'icon-pay' },
  { id: 4, name: '预约拍摄', className: 'icon-schedule' },
  { id: 5, name: '选片安排', className: 'icon-select' },
  { id: 6, name: '取件登记', className: 'icon-pickup' },
  { id: 7, name: '会员充值', className: 'icon-card' },
  { id: 8, name: '发送短信', className: 'icon-message' },
  { id: 9, name: '营业日报', className: 'icon-report' },
  { id: 10, name: '素材下载', className: 'icon-material' },
]

const chosen = ({ collection, clerk }: Call) => collection('oftenFunctions').where({ clerkId: clerk.id })

/** A function among the user's; `idc` tells the entries of that list apart. */
const ownEntry = ({ id, name, className }: AnyFunction) => ({ id, idc: `own-${id}`, value: name, className })

export const oftenFunctionEndpoints = [
  route('get', 'sorvane/oftenFunction/getList', 'everybody', (call) =>
    ok({
      functionListdata: functions.map(({ id, name, className }) => ({ id, idq: `all-${id}`, name, className })),
      myFunction: chosen(call).map(({ functionId }) => ownEntry(functions.find(({ id }) => id === functionId)!)),
      defaultFunction: functions.filter(({ isDefault }) => isDefault).map(ownEntry),
    }),
  ),
  route('get', 'sorvane/oftenFunction/addFunction', 'everybody', (call) => {
    const added = functions.find(({ id }) => id === Number(call.query.id))
    if (!added) return refuse('该功能已停用')
    const isThere = added.isDefault || chosen(call).some(({ functionId }) => functionId === added.id)
    if (isThere) return refuse('该功能已经添加过了')
    call.collection('oftenFunctions').insert({ clerkId: call.clerk.id, functionId: added.id })
    return ok()
  }),
  route('get', 'sorvane/oftenFunction/close', 'everybody', (call) => {
    const record = chosen(call).find(({ functionId }) => functionId === Number(call.query.id))
    if (!record) return refuse('默认功能不能移除')
    call.collection('oftenFunctions').remove(record.id)
    return ok()
  }),
]
