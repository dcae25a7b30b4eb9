import { linesOf, priceOf, isServiceOrder, type Order } from '../order/order'

const lacksDate = ({ isUrgent, urgentDate }: { isUrgent: boolean; urgentDate: string }) => isUrgent && !urgentDate

/** What is said before the fields' own rules are looked at. */
export function firstObstacle(order: Order) {
  if (isServiceOrder(order)) return undefined
  if (linesOf(order, 'products').some(lacksDate)) return '产品加急日期不能为空'
  if (order.rounds.some(({ spots }) => lacksDate(spots[0]!))) return '景点加急日期不能为空'
  if (!order.head.seryName) return '请选择套系名称'
  if (order.head.seryPrice === '') return '请输入套系价格'
}

/** And after them. */
export function lastObstacle(order: Order) {
  if (!isServiceOrder(order)) {
    return linesOf(order, 'spots').some(({ booking }) => booking.day && !booking.start)
      ? '请补充拍摄预约时间'
      : undefined
  }
  if (Number(priceOf(order)) < 0) return '金额不能为负数'
  const isIncomplete = linesOf(order, 'services').some(
    ({ productPrice, productNum }) => productPrice === '' || productPrice < 0 || !productNum,
  )
  return isIncomplete ? '产品价格或产品数量不能为空' : undefined
}
