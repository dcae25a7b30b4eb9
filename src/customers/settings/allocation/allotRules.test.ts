import { expect, test } from 'vitest'
import { presentPaths } from './allotRules'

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
