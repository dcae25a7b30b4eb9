import { staffAtWork } from '../../common/organisation/presence'
import type { Store } from '../../common/organisation/records'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong, mentions, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { sortRows } from '../../kernel/sorting'
import { franchiseStores, keepersOf, lastLoginOf } from '../stores/franchiseStores'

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

/** What the rows of all reports tell of a store beside its figures. */
export const storeFacts = (studio: Studio, { id, name, isDel }: Readonly<Store>) => ({
  id,
  storeName: isDel ? `${name}（已关闭）` : name,
  /** 1: there is nothing more to see of it. */
  isClosed: isDel ?? 0,
  serviceName: keepersOf(studio, id).serviceName,
  clerkCount: staffAtWork(studio, { storeId: id }).length,
  lastLoginTime: lastLoginOf(studio, id),
})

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
