import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { CourseOrder } from '../records'

const [cancelled, unpaid, paidBack] = [-1, 0, 4]

/** How many places of a course, or of one of its runs, are taken. */
export const placesTaken = (
  { collection }: Studio,
  of: Pick<CourseOrder, 'courseId'> | Pick<CourseOrder, 'scheduleId'>,
) =>
  sumOf(
    collection('courseOrders')
      .where(of)
      .filter(({ order_status }) => ![cancelled, unpaid, paidBack].includes(order_status)),
    ({ sign_num }) => sign_num,
  )
