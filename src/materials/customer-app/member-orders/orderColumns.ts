import { amountColumn, countColumn, tagColumn, type GridColumn } from '@/core/grid'
import { formatDate, momentPattern, type DateValue } from '@/core/helpers/dates'
import { orderStates, type MemberOrder } from './memberOrders.api'

/** The facts of an order: columns of the list, and lines of the dialog. */
export const orderColumns: GridColumn<MemberOrder>[] = [
  { field: 'deposit_no', title: '订单号', width: 150 },
  { field: 'course_name', title: '课程标题', minWidth: 150 },
  { field: 'nick_name', title: '微信昵称', width: 110 },
  { field: 'group_num', title: '所属课程排期', width: 160 },
  { field: 'deposit_payment', title: '支付方式', width: 90 },
  {
    field: 'deposit_paytime',
    title: '支付时间',
    width: 160,
    formatter: ({ cellValue }) => formatDate(cellValue as DateValue | null, momentPattern) || '--',
  },
  { field: 'sign_num', title: '购买数量', ...countColumn },
  { field: 'order_money', title: '订单金额', ...amountColumn },
  { field: 'pay_money', title: '支付金额', ...amountColumn },
  { field: 'deposit_discount', title: '折扣金额', ...amountColumn },
  { field: 'discount_money', title: '优惠券抵扣金额', ...amountColumn, width: 130 },
  { field: 'refund_money', title: '退款金额', ...amountColumn },
  { field: 'order_status', title: '订单状态', width: 110, ...tagColumn(orderStates) },
]
