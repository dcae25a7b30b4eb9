import { codeTable } from '@/core/blocks'

/** `pushYunStatus`: how far the photos of a round's stage are on their way to cloud storage. */
export const cloudState = { nothingImported: -1, notPushed: 0, waiting: 3, pushing: 1, pushed: 2 } as const

export const cloudStates = codeTable([
  { code: cloudState.nothingImported, text: '未导片' },
  { code: cloudState.notPushed, text: '未上传' },
  { code: cloudState.waiting, text: '等待上传' },
  { code: cloudState.pushing, text: '上传中' },
  { code: cloudState.pushed, text: '已上传' },
])
