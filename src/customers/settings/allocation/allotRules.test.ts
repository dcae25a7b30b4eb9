import { expect, test } from 'vitest'
import type { AllotRule } from './allocation.api'
import { asLeaves, chooseReceivers, fromLeaves, presentPaths, withWhole } from './allotRules'

test('somebody who has changed department is still chosen, and so is who has left', () => {
  const staff = [
    { value: 1, children: [{ value: 10 }] },
    { value: 2, children: [{ value: 11 }] },
  ]
  const chosen = [
    [1, 10],
    [1, 11],
    [2, 12],
  ]
  expect(presentPaths(chosen, staff)).toEqual([
    [1, 10],
    [2, 11],
    [2, 12],
  ])
})

test('a department that was chosen itself is nobody with its number, and goes back as it came', () => {
  const staff = [
    { value: 1, label: '客服部', children: [{ value: 2, label: '陆小满' }] },
    { value: 2, label: '门市部', children: [{ value: 10, label: '林悦' }] },
  ]
  const paths = presentPaths([[2], [1, 2]], staff)
  const leaves = asLeaves(paths, staff)
  expect(withWhole(staff, leaves)[1]!.children!.map(({ label }) => label)).toEqual(['门市部', '林悦'])
  expect(fromLeaves(leaves)).toEqual([[2], [1, 2]])
  const rule: AllotRule = { ruleType: '2' }
  chooseReceivers(rule, fromLeaves(leaves))
  expect(rule.allotDepartmentId).toBe('2,1')
})
