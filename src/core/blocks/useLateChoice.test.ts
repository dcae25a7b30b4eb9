import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { settled } from '@test/page'
import { openScreen } from '@test/screen'
import { hasAllFiles, useLateChoice } from './useArriving'

/** A field whose choices wait for an answer, in a form that may be saved meanwhile. */
async function openField() {
  const stored = ref('甲')
  const answers: Record<string, (isTaken: boolean) => void> = {}
  let choice!: ReturnType<typeof useLateChoice<string>>
  const Field = defineComponent(() => {
    choice = useLateChoice(
      () => stored.value,
      async (chosen, isMeant) => {
        const isTaken = await new Promise<boolean>((answer) => (answers[chosen] = answer))
        if (isTaken && isMeant()) stored.value = chosen
        return isTaken
      },
    )
    return () => h('p')
  })
  await openScreen(defineComponent(() => () => h('form', h(Field))))
  const saved: string[] = []
  return {
    saved,
    choose: (chosen: string) => (choice.value = chosen),
    shown: () => choice.value,
    async save() {
      const form = document.querySelector('form')
      if (await hasAllFiles(() => form)) saved.push(stored.value)
    },
    async answer(chosen: string, isTaken: boolean) {
      answers[chosen]!(isTaken)
      await settled()
    },
  }
}

test.each([
  [true, '乙', ['乙']],
  [false, '甲', []],
])('a form waits for a choice that asks, and isn’t saved without it: %s', async (isTaken, shown, sent) => {
  const form = await openField()
  form.choose('乙')
  void form.save()
  await settled()
  expect([form.shown(), form.saved]).toEqual(['乙', []])
  await form.answer('乙', isTaken)
  expect([form.shown(), form.saved]).toEqual([shown, sent])
})

test('only the last choice counts, and whoever goes back to the former one waits for nothing', async () => {
  const form = await openField()
  form.choose('乙')
  form.choose('丙')
  void form.save()
  await form.answer('丙', true)
  await form.answer('乙', true)
  expect(form.saved).toEqual(['丙'])

  form.choose('甲')
  form.choose('丙')
  await form.save()
  await form.answer('甲', true)
  expect([form.shown(), form.saved]).toEqual(['丙', ['丙', '丙']])
})
