import type { ColumnSet } from './columnSet'

const channel: ColumnSet = { channelName: { columnName: '渠道', width: 92 } }
const customers: ColumnSet = {
  customerNum: { columnName: '客资数', width: 80 },
  validCustomerNum: { columnName: '有效客资', width: 94 },
  uselessCustomerNum: { columnName: '无用客资', width: 94 },
}
const rates: ColumnSet = {
  validRate: { columnName: '有效率', width: 74 },
  uselessRate: { columnName: '无用率', width: 74 },
}
const orders: ColumnSet = {
  orderNum: { columnName: '订单数', width: 80 },
  appointmentCustomerNum: { columnName: '预约客户', width: 94 },
  arrivalCustomerNum: { columnName: '到店客户', width: 94 },
  orderCustomerNum: { columnName: '成交客户', width: 80 },
}
const fees: ColumnSet = {
  channelFee: { columnName: '渠道费用', width: 94 },
  customerCost: { columnName: '客资成本', width: 94 },
  validCustomerCost: { columnName: '有效客资成本', width: 122 },
  orderCustomerCost: { columnName: '成交客户成本', width: 122 },
}

/** What the figures of a period mean, where all of them stand side by side. */
const notes: Record<string, string> = {
  customerNum: '本期录入的客资',
  validCustomerNum: '本期录入，现为有效的客资',
  uselessCustomerNum: '本期录入，现为无效或流失的客资',
  orderNum: '本期开的订单',
  appointmentCustomerNum: '约在本期到店的客户',
  arrivalCustomerNum: '本期到过店的客户',
  orderCustomerNum: '本期开过订单的客户',
  customerCost: '渠道费用 ÷ 客资数',
  validCustomerCost: '渠道费用 ÷ 有效客资',
  orderCustomerCost: '渠道费用 ÷ 成交客户',
}
const explained = (columns: ColumnSet) =>
  Object.fromEntries(
    Object.entries(columns).map(([code, column]) => [
      code,
      typeof column === 'string' ? column : { ...column, desc: notes[code], width: code in notes ? 120 : column.width },
    ]),
  )

/** By the number that the customer service has for a list's columns. */
export const leadColumns: Record<number, ColumnSet> = {
  51: { ...channel, ...customers, ...rates },
  52: { ...channel, ...orders },
  53: { ...channel, customerNum: customers.customerNum!, ...fees },
  54: explained({ ...channel, ...customers, ...orders, ...fees }),
  55: {
    clerkName: '人员',
    departmentName: '部门',
    customerNum: '客资数',
    validCustomerNum: '有效客资',
    uselessCustomerNum: '无用客资',
    validRate: '有效率',
    exploitCustomerNum: '开发客资',
    purifyCustomerNum: '提纯客资',
    inviteCustomerNum: '邀约客资',
    storeCustomerNum: '门市客资',
    appointmentCustomerNum: '预约到店客户',
    arrivalCustomerNum: '实际到店客户',
    orderNum: '订单数',
    uncertainCustomerNum: '进店未定客户',
    lossCustomerNum: '本期流失客户',
    invalidCustomerNum: '本期无效客户',
    orderCustomerNum: '成交客户',
  },
}
