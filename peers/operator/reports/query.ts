import type { Store } from '../../common/organisation/records'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong, mentions, pageOf } from '../../kernel/lists'
import { sortRows } from '../../kernel/sorting'
import { franchiseStores, keepersOf } from '../stores/franchiseStores'

/** The stores that a report is about: those that there are, unless it names others. */
export function findStores(call: Call, stores = franchiseStores(call)): Readonly<Store>[] {
  const isKeptBy = ({ id }: Readonly<Store>, ids: unknown) => {
    const { serviceUserId, saleUserId, marketUserId } = keepersOf(call, id)
    return isAmong(ids, serviceUserId, saleUserId, marketUserId)
  }
  return filterRows(stores, call.body, {
    keywords: ({ name, managerName, telephone }, text) => mentions(text, name, managerName, telephone),
    clerkId: isKeptBy,
    serviceUserId: isKeptBy,
  })
}

/** A page of rows in the order that a report asks for. Only then are more rows made than it shows. */
export function reportPage<Source, Row extends object>(
  { body }: Call,
  sources: readonly Source[],
  rowOf: (source: Source) => Row,
) {
  const [property = '', direction = ''] = String(body.orderBy ?? '').split(' ')
  if (property) {
    const { content, totalElements: total } = pageOf(sortRows(sources.map(rowOf), [{ property, direction }]), body)
    return { content, total }
  }
  const { content, totalElements: total } = pageOf(sources, body)
  return { content: content.map(rowOf), total }
}
