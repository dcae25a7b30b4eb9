import type { ChannelListName } from './channels.api'

export interface ChannelListKind {
  name: ChannelListName
  title: string
  fileName: string
  columnType: number
  /** The service can sort by these columns. */
  sortable: string[]
  /** Which columns share the room that is left; the others keep their width. */
  grows?: 'sortable' | 'others'
  /** The first and the last column stay in view. */
  holdsEnds?: true
}

const customers = ['customerNum', 'validCustomerNum', 'uselessCustomerNum']
const orders = ['orderNum', 'appointmentCustomerNum', 'arrivalCustomerNum']

export const channelLists: ChannelListKind[] = [
  {
    name: 'customer',
    title: '客资统计',
    fileName: '客资统计列表.xlsx',
    columnType: 51,
    sortable: customers,
    grows: 'others',
    holdsEnds: true,
  },
  {
    name: 'order',
    title: '订单统计',
    fileName: '订单统计列表.xlsx',
    columnType: 52,
    sortable: orders,
    grows: 'others',
  },
  {
    name: 'fee',
    title: '成本统计',
    fileName: '成本统计列表.xlsx',
    columnType: 53,
    sortable: ['customerNum', 'channelFee', 'customerCost', 'validCustomerCost', 'orderCustomerCost'],
    grows: 'sortable',
  },
]

export const totalsList: ChannelListKind = {
  name: 'total',
  title: '汇总统计',
  fileName: '汇总统计列表.xlsx',
  columnType: 54,
  sortable: [...customers, ...orders],
  holdsEnds: true,
}
