import { worksIn } from '../../common/organisation/departments'
import { staffAtWork } from '../../common/organisation/presence'
import { operatorStoreId } from '../../common/organisation/records'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Fields } from '../../kernel/endpoint'
import { filterRows, mentions } from '../../kernel/lists'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { spreadsheet } from '../../kernel/spreadsheet'
import { courseOrderStates, type CourseOrder } from './records'
import { servicePage } from './servicePage'

export const courseOrderPage = '/memberOrder'

const rounded = (parts: number[]) => Math.round(sumOf(parts, (part) => part) / (parts.length || 1))

function orderRow({ collection }: Studio, { watched, ...order }: Readonly<CourseOrder>) {
  const course = collection('offlineCourses').find(order.courseId)
  const list = (course?.videos ?? []).map(({ id, title }) => ({ id, title, percentage: watched[id] ?? 0 }))
  const course_name = course?.courseName ?? ''
  return {
    ...order,
    course_name,
    group_num: collection('courseSchedules').find(order.scheduleId)?.groupNum ?? '',
    /** How far the member has come in the course, and in each of its videos. */
    progress: list.length ? [{ course_name, schedule: rounded(list.map(({ percentage }) => percentage)), list }] : [],
  }
}
type OrderRow = ReturnType<typeof orderRow>

function findOrders(studio: Studio, query: Fields): OrderRow[] {
  const rows = studio
    .collection('courseOrders')
    .all()
    .toReversed()
    .map((order) => orderRow(studio, order))
  const rateOf = ({ progress }: OrderRow) => progress[0]?.schedule ?? 0
  return filterRows(rows, query, {
    courseId: true,
    scheduleId: true,
    sysUserId: true,
    departmentId({ sysUserId }: OrderRow, id: number) {
      const seller = studio.collection('clerks').find(sysUserId)
      return seller !== undefined && worksIn(studio, seller, id)
    },
    startRate: (row: OrderRow, rate: number) => rateOf(row) >= Number(rate),
    endRate: (row: OrderRow, rate: number) => rateOf(row) <= Number(rate),
    precise: ({ deposit_no, nick_name }: OrderRow, text: string) => mentions(text, deposit_no, nick_name),
  }).filter(
    ({ deposit_paytime }) =>
      !(query.payStartTime || query.payEndTime) ||
      isWithin(deposit_paytime ?? '', query.payStartTime, query.payEndTime),
  )
}

const sums = ['order_money', 'pay_money', 'discount_money', 'refund_money'] as const

const sheetColumns: Partial<Record<keyof OrderRow, string>> = {
  deposit_no: '订单号',
  course_name: '课程标题',
  nick_name: '微信昵称',
  group_num: '所属课程排期',
  deposit_payment: '支付方式',
  deposit_paytime: '支付时间',
  sign_num: '购买数量',
  order_money: '订单金额',
  pay_money: '支付金额',
  deposit_discount: '折扣金额',
  discount_money: '优惠券抵扣金额',
  refund_money: '退款金额',
}

/** The operator sells the courses; stores have no part in it. */
export const courseOrderEndpoints = [
  route('post', 'studio/course/order/list', courseOrderPage, (call) => {
    const rows = findOrders(call, call.body)
    const money = Object.fromEntries(sums.map((sum) => [sum, yuan(sumOf(rows, (row) => cents(row[sum])))]))
    return ok({ money, page: servicePage(rows, call.body) })
  }),
  route('post', 'studio/member/order/export', courseOrderPage, (call) => {
    const fields = Object.keys(sheetColumns) as (keyof OrderRow)[]
    const rows = findOrders(call, call.body).map((row) => fields.map((field) => row[field] ?? ''))
    return spreadsheet([Object.values(sheetColumns), ...rows])
  }),
  route('post', 'studio/goods/order/deliver/:id', courseOrderPage, ({ collection, params }) => {
    const order = collection('courseOrders').find(params.id)
    if (!order) return refuse('该订单不存在')
    if (order.order_status !== courseOrderStates.signedUp) return refuse('只有报名成功的订单可以发货')
    collection('courseOrders').patch(order.id, { order_status: courseOrderStates.toComment })
    return ok()
  }),
  /** Who sells in a department. */
  route('get', 'studio/course/department', courseOrderPage, (call) => {
    const staff = staffAtWork(call, { storeId: operatorStoreId })
    const sellers = staff.filter((clerk) => worksIn(call, clerk, call.query.departmentId))
    return ok({ TCourseSysUser: sellers.map(({ id, name }) => ({ id, name })) })
  }),
]
