import { userInfo } from '@/core/session'

/** Kind of store: which variants of the billing form, lists and column names it uses. */
const storeKinds = { child: 0, wedding: 1, combined: 2 } as const

/** Whether the user works in a store of one of these kinds. */
export const isStoreOfKind = (...kinds: (keyof typeof storeKinds)[]) =>
  kinds.some((kind) => storeKinds[kind] === userInfo()?.storeType)

export const isWeddingStore = ({ storeType }: { storeType?: number }) => storeType === storeKinds.wedding
