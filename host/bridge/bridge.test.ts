import { expect, it } from 'vitest'
import type { Frame } from '../windows/pages'
import { type Facilities, bridgeCalls } from './bridge'

it.each([
  ['exec', ['rm -rf /']],
  ['constructor', []],
  ['readText', ['settings.json']],
  ['readText', ['/etc/passwd\0.txt']],
  ['readText', [{ toString: '/etc/passwd' }]],
  ['openWindow', [{ route: 'javascript:alert(1)', name: 'x' }]],
  ['openDialog', [['openEverything']]],
  ['download', ['topic', { address: 'file:///etc/passwd', path: '/tmp/x' }]],
])('refuses %s %j', async (name, args) => {
  const answers: unknown[][] = []
  const frame = { tell: async (...answer: unknown[]) => void answers.push(answer) } as unknown as Frame
  const { answer } = bridgeCalls({} as Facilities)
  await answer(frame, JSON.stringify({ id: 7, name, args }))
  expect(answers).toEqual([['reply', 7, { message: expect.stringMatching(/has no call|can't take these/) }, null]])
})
