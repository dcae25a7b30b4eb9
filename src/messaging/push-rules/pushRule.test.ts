import { expect, test } from 'vitest'
import { immediately, ruleName, type Timing } from './pushRule'

const nine = '2021-01-01 09:00:00'

test.each<[string, Timing, string]>([
  ['拍摄完成', immediately, '拍摄完成立即推送'],
  ['拍摄完成', { triggerStatus: 2, timeCount: 2, timeUnit: 2, time: '' }, '拍摄完成后2小时推送'],
  ['拍摄完成', { triggerStatus: 1, timeCount: 3, timeUnit: 3, time: nine }, '拍摄完成前3天09:00推送'],
  ['拍摄前', { triggerStatus: 1, timeCount: 1, timeUnit: 3, time: '' }, '拍摄前1天推送'],
  ['拍摄前', { triggerStatus: 2, timeCount: 0, timeUnit: 0, time: '' }, '拍摄前后0秒推送'],
])('%s, %o is called %s', (stepName, timing, name) => {
  expect(ruleName({ stepName }, timing)).toBe(name)
})
