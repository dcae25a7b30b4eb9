import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { courseOrderStates, type CourseOrder } from './records'

const { cancelled, unpaid, refunded } = courseOrderStates
/** An order in one of these states takes no place. */
const withoutPlace = [cancelled, unpaid, refunded]

/** How many places of a course, or of one of its runs, are taken. */
export const placesTaken = (
  { collection }: Studio,
  of: Pick<CourseOrder, 'courseId'> | Pick<CourseOrder, 'scheduleId'>,
) =>
  sumOf(
    collection('courseOrders')
      .where(of)
      .filter(({ order_status }) => !withoutPlace.includes(order_status)),
    ({ sign_num }) => sign_num,
  )
