import { expect, test } from 'vitest'
import { immediately, ruleName, usualTiming, withTrigger, type Timing } from './pushRule'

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

test('a step before something is timed before it, any other one sends at once', () => {
  const typed: Timing = { triggerStatus: 2, timeCount: 5, timeUnit: 3, time: nine }
  expect(usualTiming({ stepName: '拍摄前' }, typed)).toEqual({ ...typed, triggerStatus: 1 })
  expect(usualTiming({ stepName: '拍摄完成' }, typed)).toEqual(immediately)
  expect(withTrigger(2, immediately)).toEqual({ triggerStatus: 2, timeCount: 1, timeUnit: 3, time: '' })
})
