import { computed, watch } from 'vue'
import { departmentChoices, useDepartments } from '@/common/staff'
import { asSeen, choicesOf, exportList, runAction, useAnswer, useList, usePagedList } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import {
  deliverOrder,
  exportOrders,
  loadCourses,
  loadOrders,
  loadSchedules,
  loadSellers,
  orderStates,
  type MemberOrder,
  type OrderQuery,
} from './memberOrders.api'

const blankQuery = (): OrderQuery => ({
  courseId: '',
  scheduleId: '',
  departmentId: '',
  sysUserId: '',
  payStartTime: '',
  payEndTime: '',
  startRate: '',
  endRate: '',
  precise: '',
})

const paidState = ({ order_status, pay_money, refund_money }: MemberOrder) => [order_status, pay_money, refund_money]

export function useMemberOrders() {
  const list = usePagedList({ load: loadOrders, defaults: blankQuery })

  /** What depends on another choice goes with it. */
  const follow = (above: keyof OrderQuery, below: 'scheduleId' | 'sysUserId') =>
    watch(
      () => list.query[above],
      () => (list.query[below] = ''),
    )
  follow('courseId', 'scheduleId')
  follow('departmentId', 'sysUserId')

  const courses = useList(loadCourses)
  const courseId = () => list.query.courseId
  const schedules = useList(() => loadSchedules(courseId()), { about: courseId, when: courseId })
  const departments = useDepartments()
  const departmentId = () => list.query.departmentId
  const sellers = useList(() => loadSellers(departmentId()), { about: departmentId, when: departmentId })

  const showOrder = useAnswer(() => import('./OrderDialog.vue'))
  const actions: RowAction<MemberOrder>[] = [
    { text: '查看', run: (order) => showOrder({ order }) },
    {
      text: '发货',
      shown: ({ order_status }) => orderStates.is(order_status, 'signedUp'),
      run: (order) =>
        runAction({
          askTitle: '发货',
          ask: '确认要发货吗？',
          send: asSeen(list, [order], paidState, () => deliverOrder(order.id)),
          okText: '发货成功',
          after: list.reload,
        }),
    },
  ]

  return {
    list,
    actions,
    courses: computed(() => choicesOf(courses.rows, 'courseName', 'id')),
    schedules: computed(() => (courseId() ? choicesOf(schedules.rows, 'group_num', 'id') : [])),
    departments: computed(() => departmentChoices(departments.items)),
    sellers: computed(() => (departmentId() ? choicesOf(sellers.rows, 'name', 'id') : [])),
    exportFound: () => exportList({ kind: 'file', list, fileName: '会员订单.xlsx', send: exportOrders }),
  }
}
