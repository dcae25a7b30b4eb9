import type { ColumnSet } from './columnSet'

const person: ColumnSet = { clerkName: '员工', departmentName: '部门' }
const sortable = (columns: Record<string, string>): ColumnSet =>
  Object.fromEntries(Object.entries(columns).map(([code, columnName]) => [code, { columnName, isSortable: 1 }]))

const addOns = { addOnNum: '加挑单数', addOnRate: '加挑率', addOnAmount: '加挑金额', averageAddOn: '单均加挑' }

/** By the number that the order service has for a list's columns. */
export const decisionColumns: Record<number, ColumnSet> = {
  91: {
    ...person,
    ...sortable({
      orderNum: '完成订单',
      beginner: '初修张数',
      refiner: '精修张数',
      lookRefiner: '精修看版单数',
      designer: '设计张数',
      lookDesigner: '设计看版单数',
    }),
  },
  92: { ...person, ...sortable({ productNum: '产品件数', orderNum: '订单数' }) },
  93: {
    ...person,
    ...sortable({ orderNum: '订单数', orderAmount: '订单金额', received: '已收前期款', averageAmount: '单均金额' }),
  },
  94: { ...person, ...sortable({ roundNum: '拍摄场次', orderNum: '订单数', photoNum: '底片张数', ...addOns }) },
  95: { ...person, ...sortable({ roundNum: '选片单数', ...addOns }) },
}

/** What the staff did, on the board of whoever leads the store. */
export const staffColumns: ColumnSet = {
  clerkName: '员工',
  departmentName: '部门',
  customerNum: '新增客资',
  validCustomerNum: '有效客资',
  arrivalCustomerNum: '到店客户',
  orderCustomerNum: '成交客户',
  orderNum: '接单数',
  achievementAmount: '业绩',
}
