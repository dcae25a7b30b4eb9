import { codeTable } from '@/core/blocks'

/** What the customer may do with the photos of a stage. */
export const photoRights = codeTable([
  { code: 0, text: '不允许查看下载' },
  { code: 1, text: '仅允许查看' },
  { code: 2, text: '允许查看下载' },
])
