import { codeTable } from '@/core/blocks'
import * as codes from '@facts/photos'

export const cloudStates = codeTable(codes.cloudStates, {
  nothingImported: '未导片',
  notPushed: '未上传',
  waiting: '等待上传',
  pushing: '上传中',
  pushed: '已上传',
})
