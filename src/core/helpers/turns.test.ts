import { expect, test } from 'vitest'
import { ref } from 'vue'
import { inTurn, once } from './turns'

const fail = () => Promise.reject(new Error('broken'))

test('jobs run one after the other, and one that throws holds up none behind it', async () => {
  const run = inTurn()
  const done: string[] = []
  const slow = run(async () => {
    await new Promise((resolve) => setTimeout(resolve, 5))
    done.push('slow')
  })
  const broken = run(fail)
  const next = run(() => Promise.resolve(done.push('next')))
  await expect(broken).rejects.toThrow('broken')
  await Promise.all([slow, next])
  expect(done).toEqual(['slow', 'next'])
})

test('what is running begins no second time, and can begin again after it has thrown', async () => {
  const isRunning = ref(false)
  const alone = once(isRunning)
  const broken = alone(fail)()
  const work = alone((name: string) => Promise.resolve(name))
  expect([isRunning.value, await work('too early')]).toEqual([true, undefined])
  await expect(broken).rejects.toThrow('broken')
  expect([isRunning.value, await work('later')]).toEqual([false, 'later'])
})
