import { codeTable } from '@/core/blocks'

/** What a store is set up for: its billing form, lists and words follow from it. */
export const storeTypes = codeTable([
  { code: 0, text: '儿童店' },
  { code: 1, text: '婚纱店' },
  { code: 2, text: '综合店' },
])

/** Under which business a group keeps a store. */
export const businessKinds = codeTable([
  { code: 0, text: '儿童' },
  { code: 1, text: '婚纱' },
  { code: 2, text: '其他' },
])
