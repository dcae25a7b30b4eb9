import { openPlatform } from '@/common/apis'
import { codeTable } from '@/core/blocks'

/** The learner's words for what credits are given for; the managers have others. */
export const awardKinds = codeTable([
  { code: 0, text: '[每日首次登陆]' },
  { code: 1, text: '[阅读文章]' },
  { code: 2, text: '[观看视频]' },
  { code: 4, text: '[视频学习时长]' },
])

export interface Award {
  createTime: string
  type: number
  content: string
  credit: number
}

export const loadAwards = () => openPlatform.anyCode.get<Award[]>('universityApi/user/findCreditRecordDetail')
export const loadCreditSum = () => openPlatform.anyCode.get<number>('universityApi/user/findCreditRecordTotal')
