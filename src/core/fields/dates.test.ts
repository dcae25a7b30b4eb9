import { expect, onTestFinished, test, vi } from 'vitest'
import { h, nextTick, reactive, ref, type Component } from 'vue'
import { isArriving, PlainDialog, usePagedList } from '@/core/blocks'
import { ListPage } from '@/core/grid'
import { click, dialog, field, press, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { DateField, RangeField, TimeField } from '.'

function setClock(now: string) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) })
  onTestFinished(() => void vi.useRealTimers())
}

function fieldOf(input: Component, props: object, first = '') {
  const value = ref(first)
  const model = () => ({ modelValue: value.value, 'onUpdate:modelValue': (next: string) => (value.value = next) })
  return { value, render: () => h(input, { placeholder: '值', ...props, ...model() }) }
}

async function openField(input: Component, props: object, first?: string) {
  const { value, render } = fieldOf(input, props, first)
  await openScreen({ render })
  return value
}

async function openRange(props: object, [start, end] = ['', '']) {
  const range = reactive({ start, end })
  const model = () => ({
    ...range,
    'onUpdate:start': (day: string) => (range.start = day),
    'onUpdate:end': (day: string) => (range.end = day),
  })
  const searches: string[][] = []
  const onSubmit = (event: Event) => {
    event.preventDefault()
    searches.push([range.start, range.end])
  }
  await openScreen({
    render: () => h('form', { role: 'search', onSubmit }, h(RangeField as Component, { ...props, ...model() })),
  })
  return { range, searches }
}

async function pressKey(label: string, key: string) {
  field(label).dispatchEvent(new KeyboardEvent('keydown', { key, code: key, bubbles: true, cancelable: true }))
  await settled()
}

const days = ['2026-12-30T14:20', '2027-01-03T14:20', '2026-07-15T14:20']
const payment = { type: 'datetime' }
const booking = { type: 'datetime', when: 'coming', at: '12:00:00' }
const followUp = { type: 'datetime', upcoming: true, at: '10:00:00' }
const whatever = { when: 'any' }
const month = { type: 'month' }
const same = (text: string) => [text, text, text]

// typed on a day in December, one in January and one in July
test.each<[string, Component, object, string, string[]]>([
  ['payment', DateField, payment, '1229', ['2026-12-29 00:00:00', '2026-12-29 00:00:00', '2025-12-29 00:00:00']],
  ['payment', DateField, payment, '260105 9点半', same('2026-01-05 09:30:00')],
  ['payment', DateField, payment, '1000', ['2026-12-30 10:00:00', '2027-01-03 10:00:00', '2026-07-15 10:00:00']],
  ['payment', DateField, payment, '昨天 1530', ['2026-12-29 15:30:00', '2027-01-02 15:30:00', '2026-07-14 15:30:00']],
  ['birthday', DateField, {}, '1-5', same('2026-01-05')],
  ['birthday', DateField, {}, '90.2.28', same('1990-02-28')],
  ['birthday', DateField, {}, '２０２６年３月９日', same('2026-03-09')],
  ['birthday', DateField, {}, '5号', ['2026-12-05', '2026-12-05', '2026-07-05']],
  ['booking', DateField, booking, '8-18', ['2027-08-18 12:00:00', '2027-08-18 12:00:00', '2026-08-18 12:00:00']],
  ['booking', DateField, booking, '1月5日 下午3点', same('2027-01-05 15:00:00')],
  ['booking', DateField, booking, '2027-01-30 00:00:00', same('2027-01-30 00:00:00')],
  ['booking', DateField, booking, '1.5 9点', same('2027-01-05 09:00:00')],
  ['booking', DateField, booking, '2号', ['2027-01-02 12:00:00', '2027-02-02 12:00:00', '2026-08-02 12:00:00']],
  ['booking', DateField, booking, '31日', ['2026-12-31 12:00:00', '2027-01-31 12:00:00', '2026-07-31 12:00:00']],
  ['follow-up', DateField, followUp, '7-5 10:00', ['2027-07-05 10:00:00', '2027-07-05 10:00:00', '']], // just over
  ['follow-up', DateField, followUp, '今天', ['2026-12-30 15:00:00', '2027-01-03 15:00:00', '2026-07-15 15:00:00']],
  ['end', DateField, { when: 'coming', from: '2027-01-01 00:00:00' }, '12-31', same('2027-12-31')],
  ['end', DateField, { when: 'coming', from: '2027-01-01' }, '1-1', ['2027-01-01', '2028-01-01', '2027-01-01']],
  ['end', DateField, { when: 'coming', from: '2017-03-01' }, '7-15', ['2027-07-15', '2027-07-15', '2026-07-15']],
  ['schedule', DateField, whatever, '0105', same('2027-01-05')],
  ['schedule', DateField, whatever, '11.30', ['2026-11-30', '2026-11-30', '2026-11-30']],
  ['schedule', DateField, whatever, '2-29', ['2028-02-29', '2028-02-29', '2028-02-29']],
  ['month', DateField, month, '11', ['2026-11', '2026-11', '2025-11']],
  ['month', DateField, month, '2026年3月', same('2026-03')],
  ['slot', TimeField, {}, '0930', same('09:30')],
  ['slot', TimeField, {}, '下午3点', same('15:00')],
  ['slot', TimeField, {}, '9。30', same('09:30')],
])('a %s is meant by what people type', async (_, input, props, typed, expected) => {
  const given = []
  for (const day of days) {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(day) })
    const value = await openField(input, props)
    await type('值', typed)
    given.push(value.value)
    vi.useRealTimers()
  }
  expect([typed, given]).toEqual([typed, expected])
})

test.each<[string, object, [string, string], string[][]]>([
  [
    'report',
    {},
    ['1-1', '3-31'],
    [
      ['2026-01-01', '2026-03-31'],
      ['2027-01-01', '2027-03-31'],
      ['2026-01-01', '2026-03-31'],
    ],
  ],
  ['yearly report', {}, ['1-1', '12-31'], Array.from({ length: 3 }, () => ['2026-01-01', '2026-12-31'])],
  [
    'report',
    { times: true },
    ['1230', '12-30'],
    [
      ['2026-12-30 00:00:00', '2026-12-30 23:59:59'],
      ['2026-12-30 00:00:00', '2026-12-30 23:59:59'],
      ['2025-12-30 00:00:00', '2025-12-30 23:59:59'],
    ],
  ],
  [
    'list',
    { when: 'any' },
    ['12-28', '2-3'],
    [
      ['2026-12-28', '2027-02-03'],
      ['2026-12-28', '2027-02-03'],
      ['2025-12-28', '2026-02-03'],
    ],
  ],
  [
    'promotion',
    { when: 'coming', times: true, type: 'datetimerange' },
    ['12-20', '2027-1-10 00:00:00'],
    [
      ['2026-12-20 00:00:00', '2027-01-10 00:00:00'],
      ['2026-12-20 00:00:00', '2027-01-10 00:00:00'],
      ['2026-12-20 00:00:00', '2027-01-10 00:00:00'],
    ],
  ],
  [
    'service',
    { when: 'coming', times: true, type: 'datetimerange' },
    ['1-6 11:30', '13:00'],
    Array.from({ length: 3 }, () => ['2027-01-06 11:30:00', '2027-01-06 13:00:00']),
  ],
])('the period of a %s ends on the first such day after it begins', async (_, props, typed, expected) => {
  const given = []
  for (const day of days) {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(day) })
    const { range } = await openRange(props)
    await type('开始日期', typed[0])
    await type('结束日期', typed[1])
    given.push([range.start, range.end])
    vi.useRealTimers()
  }
  expect(given).toEqual(expected)
})

test.each<[string, [string, string], string[], [string, string]]>([
  ['next year', ['2026-12-30 13:00', '2026-12-30 14:00'], ['1-8 11:30'], ['2027-01-08 11:30', '2027-01-08 14:00']],
  ['an earlier day', ['2027-01-05 13:00', '2027-01-05 14:00'], ['1-3 9:00'], ['2027-01-03 09:00', '2027-01-03 14:00']],
  ['the next such day', ['2026-12-31 13:00', '2026-12-31 14:00'], ['20号'], ['2027-01-20 00:00', '2027-01-20 14:00']],
  ['its own day', ['2027-12-15 13:00', '2027-12-15 14:00'], ['12-15 9:00'], ['2027-12-15 09:00', '2027-12-15 14:00']],
  ['behind its end', ['2026-12-30 13:00', '2027-01-02 14:00'], ['1-8'], ['2027-01-08 00:00', '2027-01-08 14:00']],
  ['a day while it runs', ['2026-03-01 00:00', '2027-02-28 14:00'], ['7-30'], ['2026-07-30 00:00', '2027-02-28 14:00']],
  ['the day before', ['2027-01-05 00:00', '2027-01-05 23:59:59'], ['1-4'], ['2027-01-04 00:00', '2027-01-05 23:59:59']],
  [
    'two days',
    ['2027-01-05 13:00', '2027-01-05 14:00'],
    ['1-4', '2027-01-05 14:00:00'],
    ['2027-01-04 00:00', '2027-01-05 14:00:00'],
  ],
])('a period to come whose beginning is typed anew moves to %s', async (_, shown, typed, expected) => {
  setClock(days[0]!)
  const whole = (times: string[]) => times.map((time) => time.padEnd(19, ':00')) as [string, string]
  const { range } = await openRange({ when: 'coming', times: true, type: 'datetimerange' }, whole(shown))
  for (const [place, text] of typed.entries()) {
    const input = field(place ? '结束日期' : '开始日期')
    input.value = text
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }
  await pressKey('开始日期', 'Enter')
  expect([range.start, range.end]).toEqual(whole(expected))
})

test('Enter after a typed period searches for it; what it lacks is told', async () => {
  setClock(days[0]!)
  const { range, searches } = await openRange({}, ['2026-12-01', '2026-12-30'])
  const enter = async (label: string, text: string) => {
    field(label).value = text
    field(label).dispatchEvent(new Event('input', { bubbles: true }))
    await pressKey(label, 'Enter')
  }
  await enter('结束日期', '12-15')
  expect(searches).toEqual([['2026-12-01', '2026-12-15']])
  await enter('开始日期', '')
  expect([toasts().at(-1), searches.length, range.start]).toEqual(['请输入开始和结束', 1, '2026-12-01'])
})

test('a typed day counts as soon as its calendar closes, also for what is saved then', async () => {
  const saved = vi.fn()
  await openField(DateField, { type: 'datetime', onChange: saved }, '2026-12-31 09:00:00')
  const input = field('值')
  input.focus()
  await settled()
  input.value = '2027-1-8 15:00'
  input.dispatchEvent(new Event('input', { bubbles: true }))
  await settled()
  document.body.click() // on what doesn't take the focus
  await settled()
  expect(saved.mock.calls).toEqual([['2027-01-08 15:00:00']])
})

test('nothing is asked for while a day in the search can’t be read, which is told; 重置 takes it away', async () => {
  const load = vi.fn(async () => ({ ok: true as const, data: { content: [], totalElements: 90 }, msg: '' }))
  await openScreen({
    setup() {
      const list = usePagedList({ load, defaults: () => ({ start: '', end: '' }), remembersSize: false })
      const { query } = list
      const range = () =>
        h(RangeField, { start: query.start, end: query.end, 'onUpdate:start': (day) => (query.start = day ?? '') })
      const chip = () => h('button', { onClick: list.search }, '近七天')
      return () => h(ListPage, { list }, { search: range, actions: chip, default: () => undefined })
    },
  })
  load.mockClear()
  await type('开始日期', '年后')
  for (const next of ['查询', '近七天', '3']) {
    await (next === '3' ? click(document.querySelector('.el-pager li:nth-child(3)')) : press(next))
    expect([toasts().at(-1), field('开始日期').value], next).toEqual([expect.stringContaining('看不懂'), '年后'])
  }
  expect(load).not.toHaveBeenCalled()
  await press('重置')
  expect([load.mock.calls.length, field('开始日期').value]).toEqual([1, ''])
})

test.each<[string, object, string, string]>([
  ['can’t be read', {}, '年后', '看不懂“年后”'],
  ['is no day', {}, '2026-02-30', '看不懂“2026-02-30”'],
  ['isn’t on offer', { upcoming: true }, '昨天', '不能选择昨天'],
])('what %s stays in the field, and no form is saved with it', async (_, props, typed, told) => {
  setClock(days[0]!)
  const { value, render } = fieldOf(DateField, props, '2026-12-31')
  const saved: string[] = []
  const confirm = () => void saved.push(value.value)
  await openScreen({ render: () => h(PlainDialog, { title: '预约', confirm }, render) })
  await type('值', typed)
  expect([toasts().at(-1), field('值').value]).toEqual([expect.stringContaining(told), typed])
  await press('确定', dialog())
  expect([saved, field('值').value]).toEqual([[], typed])
  field('值').focus()
  await pressKey('值', 'ArrowDown') // opens the calendar
  field('值').blur()
  await nextTick()
  expect(isArriving(dialog()), 'as soon as it is left').toBe(true)

  await pressKey('值', 'Escape')
  expect(field('值').value).toBe('2026-12-31')
  await type('值', typed)
  await type('值', '2027-01-02')
  await press('确定', dialog())
  expect(saved).toEqual(['2027-01-02'])
})

test('a date that is emptied by its button has changed once', async () => {
  const changed: unknown[] = []
  await openField(DateField, { onChange: (now: unknown) => changed.push(now) }, '2027-01-05')
  field('值').focus()
  await settled()
  field('值').closest('.el-date-editor')!.dispatchEvent(new MouseEvent('mouseenter'))
  await settled()
  await click(document.querySelector('.clear-icon'))
  expect(changed).toEqual([''])
})

test('whoever comes to a time types a whole one in its place', async () => {
  await openField(TimeField, {}, '16:30')
  field('值').focus()
  await settled()
  const selected = () => [field('值').selectionStart, field('值').selectionEnd]
  expect(selected()).toEqual([0, 5])
  // the pointer was only in the way
  document.querySelectorAll('.el-time-spinner__wrapper')[1]!.dispatchEvent(new MouseEvent('mouseenter'))
  expect(selected()).toEqual([0, 5])
})

test('a list of times that moves to the one in the field chooses nothing, and takes no typed text away', async () => {
  const value = await openField(TimeField, {}, '16:30')
  field('值').focus()
  await settled()
  field('值').value = '19'
  field('值').dispatchEvent(new Event('input'))
  const hours = document.querySelector('.el-time-spinner .el-scrollbar__wrap')!
  hours.querySelector('li')!.style.height = '32px'
  async function scrollTo(hour: number) {
    hours.scrollTop = hour * 32
    hours.dispatchEvent(new Event('scroll'))
    await settled()
    return [field('值').value, value.value]
  }
  expect(await scrollTo(16)).toEqual(['19', '16:30'])
  expect(await scrollTo(17)).toEqual(['17:30', '17:30'])
})

test('of today, the time of the day before it gives way to one that is left, as the usual one does', async () => {
  setClock(days[0]!)
  const value = await openField(DateField, followUp, '2027-01-05 09:30:00')
  await type('值', '今天')
  expect(value.value).toBe('2026-12-30 15:00:00')
})

test('another day keeps the time that stands there, and what is typed after Enter takes the place of all', async () => {
  setClock(days[0]!)
  const value = await openField(DateField, booking, '2027-01-05 14:00:00')
  await type('值', '1-8')
  expect(value.value).toBe('2027-01-08 14:00:00')
  const input = field('值')
  input.focus()
  input.value = '1-9'
  input.dispatchEvent(new Event('input', { bubbles: true }))
  await settled()
  await pressKey('值', 'Enter')
  expect([value.value, input.selectionStart, input.selectionEnd]).toEqual(['2027-01-09 14:00:00', 0, 19])
})

test('a field is emptied by its keys', async () => {
  const value = await openField(DateField, {}, '2026-03-08')
  await type('值', '')
  expect(value.value).toBe('')
})

test('a click on a day gives its usual time, which stays with another day; of today one that is left', async () => {
  setClock('2026-12-29T14:20')
  const value = await openField(DateField, followUp)
  const clickDay = async (day: string) => {
    field('值').dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
    field('值').focus()
    await settled()
    const cells = [...document.querySelectorAll<HTMLElement>('.el-date-table td.available')]
    cells.find(({ textContent }) => textContent.trim() === day)!.click()
    await settled()
    await press('确定')
    return value.value
  }
  expect(await clickDay('29')).toBe('2026-12-29 15:00:00')
  value.value = ''
  await settled()
  expect(await clickDay('30')).toBe('2026-12-30 10:00:00')
  value.value = '2026-12-30 00:00:00'
  await settled()
  expect(await clickDay('31')).toBe('2026-12-31 00:00:00')
  value.value = '2026-12-31 09:30:00'
  await settled()
  expect(await clickDay('29')).toBe('2026-12-29 15:00:00')
  await type('值', '9:30')
  expect([value.value, toasts().at(-1)]).toEqual(['2026-12-29 15:00:00', '不能选择9:30'])
})
