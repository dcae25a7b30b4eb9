import { codeTable, type CodeOf } from '@/core/blocks'

/** What a package is sold as. */
export const packageKinds = codeTable([
  { code: 1, text: '销售套系' },
  { code: 2, text: '赠送套系' },
  { code: 3, text: '引流套系' },
])
export type PackageKind = CodeOf<typeof packageKinds>
