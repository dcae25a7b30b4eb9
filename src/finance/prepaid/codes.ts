import { codeTable } from '@/core/blocks'

/** What a package was sold as. */
export const packageLabels = codeTable([
  { code: 1, text: '销售套系' },
  { code: 2, text: '赠送套系' },
  { code: 3, text: '引流套系' },
])
