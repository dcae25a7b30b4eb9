import type { Call } from '../kernel/endpoint'
import { allStores } from './organisation/access'
import type { Store } from './organisation/records'

/**
 * Shares records with the named stores of the user's group, and says by store what became of it. `copy` puts a record into
 * another store, or returns why it can't.
 */
export const shareWithStores = <T>(
  call: Pick<Call, 'collection' | 'store'>,
  storeIds: unknown[],
  records: T[],
  copy: (record: T, target: Readonly<Store>) => string | undefined,
) =>
  allStores(call, { storeGroupId: call.store.storeGroupId })
    .filter(({ id }) => id !== call.store.id && storeIds.map(Number).includes(id))
    .map((target) => {
      const errorList = records.map((record) => copy(record, target)).filter((error) => error !== undefined)
      return {
        storeId: target.id,
        storeName: target.name,
        successNum: records.length - errorList.length,
        errorList,
      }
    })

/** Shares contents with kinds of stores, in place of named ones: 0 for children, 1 for weddings, 2 for both. */
export function shareWithKinds<T>(
  call: Pick<Call, 'collection' | 'store'>,
  storeTypes: unknown,
  records: T[],
  copy: (record: T, target: Readonly<Store>) => string | undefined,
) {
  const kinds = [storeTypes ?? []].flat().map(Number)
  const targets = allStores(call).filter(({ storeType }) => kinds.includes(storeType))
  const shares = shareWithStores(
    call,
    targets.map(({ id }) => id),
    records,
    copy,
  )
  const failures = shares.flatMap(({ storeName, errorList }) => errorList.map((reason) => ({ storeName, reason })))
  return {
    successNum: shares.reduce((sum, { successNum }) => sum + successNum, 0),
    failNum: failures.length,
    failures,
  }
}
