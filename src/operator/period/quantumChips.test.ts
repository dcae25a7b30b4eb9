import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { anyTime } from '@/common/reports'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import { sentQuantum } from './quantum'
import QuantumChips from './QuantumChips.vue'

const marked = () => [...document.querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent.trim())

test('a range of one’s own counts once it is chosen, and is forgotten with the next chip', async () => {
  const period = ref(anyTime())
  const sent: object[] = []
  const Page = defineComponent(
    () => () => h(QuantumChips, { modelValue: period.value, onChange: () => sent.push(sentQuantum(period.value)) }),
  )
  const { page } = await openScreen(Page)
  expect(marked()).toEqual(['全部'])
  await press('近七天')
  await press('自定义时间段')
  expect(sent).toEqual([{ timeQuantum: '7', startTime: '', endTime: '' }])
  const range = ['2026-03-05 00:00:00', '2026-03-06 23:59:59']
  page.findComponent({ name: 'Picker' }).vm.$emit('update:modelValue', range)
  expect(sent.at(-1)).toEqual({ timeQuantum: '', startTime: '2026-03-05 00:00:00', endTime: '2026-03-06 23:59:59' })
  await press('全部')
  expect(sent.at(-1)).toEqual({ timeQuantum: '', startTime: '', endTime: '' })
  await press('自定义时间段')
  expect(period.value).toMatchObject({ start: '', end: '' })
})
