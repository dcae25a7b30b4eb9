import { blankStore, type Store } from '../../common/organisation/records'
import { seedCustomerChoices } from '../../customers/seedChoices'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { seatGroupHead } from './groupHead'

type NewStore = Pick<Store, 'name' | 'managerName' | 'phone'> & Partial<Omit<Store, 'id'>>

/**
 * A new store with what all begin with: a department, and the lists that its staff choose from. It has a group of its own
 * unless it joins one.
 */
export function foundStore(studio: Studio, store: NewStore): Readonly<Store> {
  const { collection } = studio
  const { name, managerName, logoUrl = '', createTime = momentText() } = store
  const storeGroupId =
    store.storeGroupId ?? collection('storeGroups').insert({ name, managerName, logoUrl, createTime }).id
  const founded = collection('stores').insert({ ...blankStore, ...store, storeGroupId, createTime })
  collection('departments').insert({ storeId: founded.id, parentId: 0, departmentName: '门市部', sort: 1 })
  seedCustomerChoices(studio, founded.id)
  seatGroupHead(studio, storeGroupId)
  return founded
}
