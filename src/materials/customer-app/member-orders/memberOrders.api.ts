import { openPlatform } from '@/common/apis'
import { codeTable, withoutPageSize, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

type Id = number | ''

export const orderStates = codeTable({
  cancelled: { code: -1, text: '已取消', color: 'info' },
  unpaid: { code: 0, text: '未支付', color: 'warning' },
  booked: { code: 1, text: '预约成功', color: 'primary' },
  signedUp: { code: 2, text: '报名成功', color: 'success' },
  refunding: { code: 3, text: '退款中', color: 'warning' },
  refunded: { code: 4, text: '退款成功', color: 'info' },
  refundFailed: { code: 5, text: '退款失败', color: 'danger' },
  restDue: { code: 6, text: '待支付尾款', color: 'warning' },
  toComment: { code: 7, text: '待评论', color: 'primary' },
  done: { code: 8, text: '已完成', color: 'success' },
})

/** How far a member has come in a course, in percent. */
export interface CourseProgress {
  course_name: string
  schedule: number
  list: { id: number; title: string; percentage: number }[]
}

export interface MemberOrder {
  id: number
  deposit_no: string
  course_name: string
  nick_name: string
  group_num: string | number
  deposit_payment: string
  deposit_paytime: string | number | null
  sign_num: number
  order_money: number
  pay_money: number
  deposit_discount: number
  discount_money: number
  refund_money: number
  order_status: number
  progress?: CourseProgress[] | null
}

export interface OrderQuery {
  courseId: Id
  scheduleId: Id
  departmentId: Id
  /** Who sold it. */
  sysUserId: Id
  payStartTime: string
  payEndTime: string
  /** How much of the course was watched, in percent. */
  startRate: Id
  endRate: Id
  precise: string
}

interface Found {
  page: Page<MemberOrder>
  money?: Pick<MemberOrder, 'order_money' | 'pay_money' | 'discount_money' | 'refund_money'> | null
}

export const loadOrders = async (query: OrderQuery & PageRequest) =>
  mapData(
    await openPlatform.anyCode.post<Found>('/studio/course/order/list', withoutPageSize(query)),
    ({ page, money }) => ({ ...page, ...money }),
  )
export const exportOrders = (query: OrderQuery) =>
  openPlatform.post<Blob>('/studio/member/order/export', query, { responseType: 'blob' })
export const deliverOrder = (id: number) => openPlatform.post(`/studio/goods/order/deliver/${id}`)

export const loadCourses = () => openPlatform.get<{ id: number; courseName: string }[]>('/studio/course/simpleList')
export const loadSchedules = (courseId: Id) =>
  openPlatform.get<{ id: number; group_num: string | number }[]>('/studio/course/schedule/list', { courseId })
export const loadSellers = async (departmentId: Id) =>
  mapData(
    await openPlatform.anyCode.get<{ TCourseSysUser: { id: number; name: string }[] | null }>(
      '/studio/course/department',
      { departmentId },
    ),
    ({ TCourseSysUser }) => TCourseSysUser,
  )
