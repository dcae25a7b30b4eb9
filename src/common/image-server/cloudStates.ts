import { codeTable } from '@/core/blocks'

/** `pushYunStatus`: how far the photos of a round's stage are on their way to cloud storage. */
export const cloudStates = codeTable({
  nothingImported: { code: -1, text: '未导片' },
  notPushed: { code: 0, text: '未上传' },
  waiting: { code: 3, text: '等待上传' },
  pushing: { code: 1, text: '上传中' },
  pushed: { code: 2, text: '已上传' },
})
