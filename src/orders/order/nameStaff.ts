import { storeDepartments } from '@/common/staff'
import { linesOf, type Order } from './order'

/**
 * The service tells some of an order's staff by their ids alone. Their names stand with their other work in the order, or
 * else with the store's staff; they are shown, and go back with every save.
 */
export async function nameStaff(order: Order) {
  const { orderClerks, orderCreaters, orderDevelopId, kept } = order.head
  const ofLines = linesOf(order, 'services').flatMap((line) => line.orderServiceClerks)
  const people = [...orderClerks, ...orderCreaters, ...orderDevelopId, ...ofLines]
  const served = kept?.orderServiceClerks ?? []

  const names = new Map(people.filter(({ name }) => name).map(({ clerkId, name }) => [clerkId, name]))
  const isKnown = ({ clerkId, clerkName }: { clerkId: number; clerkName?: string | null }) =>
    Boolean(clerkName) || names.has(clerkId)
  if (!people.every(isKnown) || !served.every(isKnown)) {
    const departments = await storeDepartments.load()
    const staff = (departments.ok && departments.data?.flatMap(({ subList }) => subList)) || []
    for (const { id, name } of staff) if (!names.has(id)) names.set(id, name)
  }
  for (const person of people) person.name ||= names.get(person.clerkId) ?? ''
  for (const person of served) person.clerkName ||= names.get(person.clerkId)
}
