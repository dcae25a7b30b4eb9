import { appendFile, mkdtemp, readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { keepEndedSessions } from './endedSessions'

test('ended sessions are known after a restart, and after a power cut in the middle of a line', async () => {
  const file = join(await mkdtemp(join(tmpdir(), 'ended-')), 'ended-sessions')
  expect(await keepEndedSessions(file).has('a')).toBe(false)
  await Promise.all(['a', 'b'].map(keepEndedSessions(file).add))
  await appendFile(file, '4f1c')
  await keepEndedSessions(file).add('c')
  const { has } = keepEndedSessions(file)
  expect(await Promise.all(['a', 'b', 'c', 'd', ''].map(has))).toEqual([true, true, true, false, false])
  expect(await readFile(file, 'utf8')).not.toMatch(/^[abc]$/m)
})
