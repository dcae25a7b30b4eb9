import { userInfo } from '@/common/session'
import { codeTable } from '@/core/blocks'
import * as codes from '@facts/organisation'

/** What a store is set up for: its billing form, lists and words follow from it. */
export const storeTypes = codeTable(codes.storeTypes, {
  child: '儿童店',
  wedding: '婚纱店',
  combined: '综合店',
})
type StoreTypeName = keyof typeof storeTypes.codes

/** Whether the user works in a store of one of these types. */
export const isStoreOfKind = (...kinds: StoreTypeName[]) => storeTypes.is(userInfo()?.storeType, ...kinds)

export const isWeddingStore = ({ storeType }: { storeType?: number }) => storeTypes.is(storeType, 'wedding')

/** Under which business a group keeps a store. */
export const businessKinds = codeTable([
  { code: 0, text: '儿童' },
  { code: 1, text: '婚纱' },
  { code: 2, text: '其他' },
])
