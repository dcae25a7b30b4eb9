import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import { anyTime, ChipRows, QuantumChips, sentQuantum } from '.'

const marked = () => [...document.querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent.trim())

test('chips of which several hold tell their ids in the order of choosing', async () => {
  const chips = ['电话', '微信', '上门'].map((name, index) => ({ id: index + 1, name }))
  const chosen = ref<number[]>([])
  const Page = defineComponent(
    () => () =>
      h(ChipRows<number>, { chips, modelValue: chosen.value, 'onUpdate:modelValue': (ids) => (chosen.value = ids) }),
  )
  await openScreen(Page)
  for (const name of ['上门', '电话', '微信', '电话']) await press(name)
  expect([chosen.value, marked()]).toEqual([
    [3, 2],
    ['微信', '上门'],
  ])
  await press('电话')
  expect(chosen.value).toEqual([3, 2, 1])
})

test('a range of one’s own counts once it is chosen, and is forgotten with the next chip', async () => {
  const period = ref(anyTime())
  const sent: object[] = []
  const Page = defineComponent(
    () => () => h(QuantumChips, { modelValue: period.value, onChange: () => sent.push(sentQuantum(period.value)) }),
  )
  const { page } = await openScreen(Page)
  expect(marked()).toEqual(['全部'])
  await press('近7天')
  await press('自定义时间段')
  expect(sent).toEqual([{ timeQuantum: '7', startTime: '', endTime: '' }])
  const range = ['2026-03-05 00:00:00', '2026-03-06 23:59:59']
  page.findComponent({ name: 'ElDatePicker' }).vm.$emit('update:modelValue', range)
  expect(sent.at(-1)).toEqual({ timeQuantum: '', startTime: '2026-03-05 00:00:00', endTime: '2026-03-06 23:59:59' })
  await press('全部')
  expect(sent.at(-1)).toEqual({ timeQuantum: '', startTime: '', endTime: '' })
  await press('自定义时间段')
  expect(period.value).toMatchObject({ start: '', end: '' })
})
