import type { Store } from '../../common/organisation/records'
import { staffAtWork } from '../../common/organisation/presence'
import type { Studio } from '../../kernel/records'
import { keepersOf, lastLoginOf } from '../stores/franchiseStores'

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
