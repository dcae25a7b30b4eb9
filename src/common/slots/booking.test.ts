import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { choose, field, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { disablePastDays, DayLoadField, SlotField } from '.'
import { readServerClock } from '../serverNow'

/** The field as a screen uses it, with every month that it asked for. */
function openField(modelValue?: string) {
  const { sent, refuse, answer } = openStudio()
  const field = mount(DayLoadField, { props: { modelValue }, attachTo: document.body })
  const day = (text: string) => document.querySelector<HTMLElement>(`[data-day="${text}"]`)
  return {
    field,
    asked: () => sent('photoControl/list').map(({ date }) => date),
    day,
    answer,
    refuse: () => refuse('photoControl/list', '档期加载失败'),
    text: () => field.get('input').element.value,
    async open() {
      await field.get('input').trigger('click')
      await vi.waitFor(() => expect(document.querySelector('[data-day]')).toBeTruthy())
      await flushPromises()
    },
  }
}

test('the calendar opens at the date that is held, with the load of each day, and gives the day picked', async () => {
  const { field, asked, day, refuse, text, open } = openField('2027-03-09')
  await open()
  await vi.waitFor(() => expect(day('2027-03-10')?.textContent).toMatch(/^\s*10\s*\d+\/13\s*$/))
  expect(asked().at(-1)).toBe('2027-03-09 12:12:12')
  expect(day('2027-04-01')?.textContent?.trim()).toBe('1')

  refuse()
  document.querySelector<HTMLElement>('[aria-label="下个月"]')!.click()
  await vi.waitFor(() => expect(toasts()).toContain('档期加载失败'))
  expect(asked().at(-1)).toBe('2027-04-01 12:12:12')
  expect(day('2027-03-31')?.textContent).toMatch(/\//) // what was known stays

  day('2027-04-02')!.click()
  await flushPromises()
  expect([text(), field.emitted('update:modelValue')]).toEqual(['2027-04-02', [['2027-04-02']]])
  field.unmount()
})

test('the field can be emptied', async () => {
  const { field, text } = openField('2027-03-09')
  await field.get('[aria-label="清空日期"]').trigger('click')
  expect([text(), field.emitted('update:modelValue')]).toEqual(['', [['']]])
  field.unmount()
})

test('past days are refused only where they are not offered', () => {
  const [today, yesterday] = [new Date('2024-03-04T00:00'), new Date('2024-03-03T00:00')]
  expect([today, yesterday].map(disablePastDays('2024-03-04 12:00:00', false))).toEqual([false, true])
  expect(disablePastDays('2024-03-04 12:00:00')(yesterday)).toBe(false)
})

test("the first month is that of the servers' clock", async () => {
  const { field, answer, asked, day, open } = openField()
  const undo = answer('getSystemTime', { code: 1, data: '2099-03-05 10:07:00' })
  await open()
  await vi.waitFor(() => expect(day('2099-03-05')).toBeTruthy())
  expect(asked().at(-1)).toBe('2099-03-05 12:12:12')
  undo()
  await readServerClock()
  field.unmount()
})

test('of two slots at the same time the one is booked that was chosen', async () => {
  const { answer } = openStudio()
  const slot = { serviceTime: '10:00', maximumCapacity: 1 }
  const data = [
    { ...slot, id: 1, useCapacity: 1, remainCapacity: 0 },
    { ...slot, id: 2, useCapacity: 0, remainCapacity: 1 },
  ]
  answer('appointmentShooting', { code: 1, data })
  const booking = { day: '2027-03-08', start: '', end: '', dayId: '' }
  const { page, setProps } = await openScreen(SlotField, { props: { kind: 'shooting', modelValue: booking } })
  await choose('请选择时间', '10:00\u00a0(0/1)')
  const [[chosen]] = page.emitted('update:modelValue') as [[object]]
  expect(chosen).toEqual({ day: '2027-03-08', start: '10:00', end: '10:00', dayId: 2 })
  await setProps({ modelValue: chosen })
  expect(page.text()).toContain('10:00')
})

test.each([undefined, '', 0])('slots that come with %j for an id are told apart by their times', async (id) => {
  const { answer } = openStudio()
  const data = ['09:00', '16:30'].map((serviceTime) => ({ id, serviceTime }))
  answer('appointmentShooting', { code: 1, data })
  const booking = { day: '2027-03-08', start: '', end: '', dayId: '' }
  const { page } = await openScreen(SlotField, { props: { kind: 'shooting', modelValue: booking } })
  await choose('请选择时间', '16:30')
  expect(page.emitted('update:modelValue')).toEqual([[{ ...booking, start: '16:30', end: '16:30' }]])
})

test.each([
  ['10:30', 'Enter', false, ['10:30']],
  ['10:30', 'Tab', true, ['10:30']],
  ['1030', 'Enter', false, ['10:30']],
  ['上午10点半', 'Tab', false, ['10:30']],
  ['13:00', 'Tab', false, []], // two begin then
  ['15:00', 'Tab', true, []], // it is full
])('%s and %s, early: %j, takes the slot that begins then in place of the one that is booked', async (...given) => {
  const [text, key, isEarly, taken] = given
  const { answer, hold } = openStudio()
  const data = ['09:00-10:30', '10:30-12:00', '13:00-14:00', '13:00-15:00', '15:00-16:30'].map((serviceTime, id) => ({
    id: id + 1,
    serviceTime,
    remainCapacity: serviceTime.startsWith('15') ? 0 : 1,
  }))
  answer('appointmentShooting', { code: 1, data })
  const booking = { day: '2027-03-08', start: '09:00', end: '10:30', dayId: '' }
  const { page } = await openScreen(SlotField, { props: { kind: 'shooting', modelValue: booking } })
  const release = hold('appointmentShooting')
  await type('预约时间', text)
  if (!isEarly) await release()
  field('预约时间').dispatchEvent(new KeyboardEvent('keydown', { key, code: key, bubbles: true }))
  if (key === 'Tab') field('预约时间').dispatchEvent(new FocusEvent('blur'))
  await release()
  await settled()
  const chosen = (page.emitted('update:modelValue') ?? []) as [{ start: string }][]
  expect(chosen.map(([{ start }]) => start)).toEqual(taken)
})
