import type { Store } from '../organisation/records'
import type { Call } from './endpoint'

/**
 * Shares records with the named stores of the user's group, and says by store what became of it. `copy` puts a record into
 * another store, or returns why it can't.
 */
export const shareWithStores = <T>(
  { collection, store }: Pick<Call, 'collection' | 'store'>,
  storeIds: unknown[],
  records: T[],
  copy: (record: T, target: Readonly<Store>) => string | undefined,
) =>
  collection('stores')
    .where({ storeGroupId: store.storeGroupId })
    .filter(({ id }) => id !== store.id && storeIds.map(Number).includes(id))
    .map((target) => {
      const errorList = records.map((record) => copy(record, target)).filter((error) => error !== undefined)
      return {
        storeId: target.id,
        storeName: target.name,
        successNum: records.length - errorList.length,
        errorList,
      }
    })
