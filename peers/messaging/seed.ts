import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { blankTiming, channels, type ChannelName, type Timing } from './records'
import { sendDue } from './sendDue'
import { findStep } from './steps'

const dayBefore: Timing = { triggerStatus: 1, timeCount: 1, timeUnit: 3, time: '2021-01-01 09:00:00' }
const twoHoursAfter: Timing = { triggerStatus: 2, timeCount: 2, timeUnit: 2, time: '' }

type RuleLine = [channel: ChannelName, stepId: number, timing: Timing, name: string, status?: number]
const rules: RuleLine[] = [
  [channels.officialAccount, 101, blankTiming, '开单成功立即推送'],
  [channels.officialAccount, 202, dayBefore, '拍摄前1天09:00推送'],
  [channels.officialAccount, 203, twoHoursAfter, '拍摄完成后2小时推送'],
  [channels.officialAccount, 501, blankTiming, '产品到店立即推送', 0],
  [channels.textMessage, 302, dayBefore, '选片前1天09:00推送'],
  [channels.textMessage, 501, blankTiming, '产品到店立即推送'],
]

/** A store's rules, and what they have sent in the last thirty days. */
export function seedPushRules(studio: Studio) {
  const { collection } = studio
  for (const [channel, stepId, timing, ruleName, status = 1] of rules) {
    const { message: [first, keyword2] = ['', ''], text = '' } = findStep(stepId)!.step
    const parts = { first, keyword1: '系统自动填写', keyword2, keyword3: '系统自动填写', remark: '期待您的到来' }
    collection('pushRules').insert({
      ...timing,
      storeId: 1,
      channel,
      stepId,
      ruleName,
      templateParams: channel === channels.textMessage ? text : JSON.stringify(parts),
      status,
      createTime: minutesAgo(90 * 1440),
      createrName: '周慧敏',
      updateTime: '',
      updaterName: '',
    })
  }
  collection('pushClock').insert({ until: minutesAgo(30 * 1440) })
  sendDue(studio)
  for (const record of collection('pushRecords').where({ channel: channels.officialAccount })) {
    if (record.id % 3) collection('pushRecords').patch(record.id, { responseStatus: 1 })
  }
}
