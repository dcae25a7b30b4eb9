import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useTurn } from './useTurn'

test('pop-ups come one after the other, and one that has come stays', async () => {
  const header = effectScope()
  const home = effectScope()
  const hasNews = ref(true)
  const reminder = header.run(() => useTurn('reminder', () => true))!
  home.run(() => useTurn('news', () => hasNews.value))
  const update = home.run(() => useTurn('update', () => true))!
  async function turns() {
    await nextTick()
    return { update: update.value, reminder: reminder.value }
  }

  expect(await turns()).toEqual({ update: false, reminder: false })
  hasNews.value = false
  expect(await turns()).toEqual({ update: true, reminder: false })
  home.stop() // left without an answer
  expect(await turns()).toMatchObject({ reminder: true })
  header.run(() => useTurn('news', () => true))
  expect(await turns()).toMatchObject({ reminder: true })
  header.stop()
})
