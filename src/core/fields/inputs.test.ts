import { expect, onTestFinished, test, vi } from 'vitest'
import { h, reactive, ref, type Component } from 'vue'
import { field, press, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import {
  CodeInput,
  ColourField,
  DateField,
  KeywordInput,
  NumberInput,
  PhoneField,
  RangeField,
  RowInput,
  safeColour,
} from '.'

async function openField(input: Component, first: unknown, props: object = {}) {
  const value = ref(first)
  const model = () => ({ modelValue: value.value, 'onUpdate:modelValue': (next: unknown) => (value.value = next) })
  const { page } = await openScreen({ render: () => h(input, { placeholder: '值', ...props, ...model() }) })
  return { value, page }
}

async function openRange(props: object = {}) {
  const range = reactive({ start: '', end: '' })
  const model = () => ({
    ...range,
    'onUpdate:start': (start: string) => (range.start = start),
    'onUpdate:end': (end: string) => (range.end = end),
  })
  await openScreen({ render: () => h(RangeField as Component, { ...props, ...model() }) })
  return range
}

function setClock(now: string) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) })
  onTestFinished(() => void vi.useRealTimers())
}

async function escape(element: Element) {
  element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await settled()
}

test.each<[object, Record<string, string | number>]>([
  [{}, { '1.5': '1', '007': '7', '-3': '0', '１２': '12', '12,000 元': '12000', 元: '' }],
  [
    { decimals: 2 },
    {
      '0012.345': '12.34',
      '.5': '0.5',
      '1.2.3': '1.2',
      '7.': '7',
      '.': '',
      '０．５': '0.5',
      '1。5': '1.5',
      '066.6': '66.6',
      '1200（含300押金）': '1200',
      '1200\t300': '1200',
      '120 300': '120',
      '1 200.5': '1200.5',
      '1，200.50': '1200.50',
      '1,200,300': '1200300',
      '1,2': '1',
      '押金 - 300': '300',
      '1.15万元': '11500',
      '1万2': '',
    },
  ],
  [{ digits: true }, { '0571-8888': '05718888' }],
  [
    { min: -1, max: 99, modelModifiers: { number: true } },
    { '-5': -1, '－1': -1, '120': 99, '-': '', '0': 0 },
  ],
])('a number field with %j gives what may be entered', async (props, cases) => {
  const { value } = await openField(NumberInput, '', props)
  for (const [typed, given] of Object.entries(cases)) {
    await type('值', typed)
    expect([typed, value.value, field('值').value]).toEqual([typed, given, String(given)])
  }
})

test.each<[string, Component, object, Record<string, string>]>([
  [
    'phone',
    PhoneField,
    {},
    {
      '139 0011-2233': '13900112233',
      '+86 139 0011 2233': '13900112233',
      '手机1：13900112233': '13900112233',
      '13900112233 / 13700112233': '13900112233',
      '１３９': '139',
    },
  ],
  [
    'keyword',
    KeywordInput,
    {},
    {
      ' +86 139 0011 2233\u202c': '13900112233',
      '0086 139-0011-2233': '13900112233',
      '137-2015-9573': '13720159573',
      '1230-2026-1': '1230-2026-1',
      'Anna Li ': 'Anna Li',
      阿依·古丽: '阿依·古丽',
      '１３９': '139',
      "'S2026-1": 'S2026-1',
    },
  ],
  ['plain keyword', KeywordInput, { plain: true }, { '张 三，': '张三' }],
  ['short number', NumberInput, { maxlength: 5, decimals: 2 }, { '￥ 12.50': '12.50', '123456': '12345' }],
  ['code', CodeInput, {}, { '１２７。0.0.1：27201 ': '127.0.0.1:27201', 'http：、、Ａ.cn': 'http://A.cn' }],
])('a %s takes what people paste', async (_, input, props, cases) => {
  const { value } = await openField(input, '', props)
  for (const [pasted, given] of Object.entries(cases)) {
    await type('值', pasted)
    expect([pasted, value.value, field('值').value]).toEqual([pasted, given, given])
  }
})

test('while somebody types, the text stays as it is, and the value is one that the field allows', async () => {
  const { value } = await openField(NumberInput, 2, { decimals: 2, max: 500, modelModifiers: { number: true } })
  const steps: [string, number | ''][] = [
    ['1.0', 1],
    ['00', 0],
    ['.5', 0.5],
    ['-', ''],
    ['-5', 0],
    ['900', 500],
  ]
  for (const [typed, given] of steps) {
    field('值').value = typed
    field('值').dispatchEvent(new Event('input'))
    await settled()
    expect([typed, value.value, field('值').value]).toEqual([typed, given, typed])
  }
  await type('值', '900')
  expect([toasts(), field('值').value]).toEqual([['不能大于500'], '500'])
})

test('a date is a text, and an empty one when it is cleared; what is no day is refused', async () => {
  const { value } = await openField(DateField, '')
  await type('值', '2026-03-08')
  expect(value.value).toBe('2026-03-08')
  for (const noDay of ['1990-02-30', '2026-13-01', '明天']) await type('值', noDay)
  expect(value.value).toBe('2026-03-08')
  for (const written of ['2026年3月9日', '２０２６－３－９', '20260309', '2026.3.9']) {
    await type('值', '2026-03-08')
    await type('值', written)
    expect([written, value.value]).toEqual([written, '2026-03-09'])
  }
  await type('值', '')
  expect(value.value).toBe('')
})

test.each<[string, object, string[][], string[]]>([
  [
    'days',
    {},
    [
      ['2026-11-01', '2026-11-05'],
      ['2026-12-01', '2026-12-05'],
    ],
    ['2026-12-01', '2026-12-05'],
  ],
  ['moments', { times: true }, [['2026-12-01', '2026-12-05']], ['2026-12-01 00:00:00', '2026-12-05 23:59:59']],
  [
    'chosen times',
    { times: true, type: 'datetimerange' },
    [
      ['2026-12-01', '2026年12月5日'],
      ['2026-12-01 9点半', '2026-12-05 23:59:59'],
    ],
    ['2026-12-01 09:30:00', '2026-12-05 23:59:59'],
  ],
])('a typed range of %s holds its last day whole', async (_, props, ranges, expected) => {
  const range = await openRange(props)
  for (const [start, end] of ranges) {
    await type('开始日期', start!)
    await type('结束日期', end!)
  }
  expect([range.start, range.end]).toEqual(expected)
})

test.each([
  ['2027-01-01T09:00', '12-31 20:30', '2026-12-31 20:30:00'],
  ['2026-12-29T09:00', '1月5日', '2027-01-05 00:00:00'],
  ['2026-12-29T09:00', '11.30', '2026-11-30 00:00:00'],
  ['2026-12-29T09:00', '2-29', '2028-02-29 00:00:00'],
])('at %s a typed %s is %s: the nearest such day', async (now, typed, expected) => {
  setClock(now)
  const { value } = await openField(DateField, '', { type: 'datetime' })
  await type('值', typed)
  expect(value.value).toBe(expected)
})

test('what ends on a day ends with it, and a time that is chosen after the day stays', async () => {
  const { value } = await openField(DateField, '', { type: 'datetime', at: '23:59:59' })
  await type('值', '2026-12-31')
  expect(value.value).toBe('2026-12-31 23:59:59')
  await type('值', '2026-12-31 00:00:00')
  expect(value.value).toBe('2026-12-31 00:00:00')
})

test('a click on a day gives its usual time, which stays when the panel is confirmed; of today one that is left', async () => {
  setClock('2026-12-29T14:20')
  const { value } = await openField(DateField, '', { type: 'datetime', at: '10:00:00', upcoming: true })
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
})

test.each([
  ['1-1', '12-31', '2026-01-01', '2026-12-31'],
  ['12-28', '2-3', '2026-12-28', '2027-02-03'],
])('a range typed as %s to %s ends after it begins', async (first, last, ...expected) => {
  setClock('2026-12-29T09:00')
  const range = await openRange()
  await type('开始日期', first)
  await type('结束日期', last)
  expect([range.start, range.end]).toEqual(expected)
})

test('a field in a row saves when it is left; what was refused stays marked until Esc', async () => {
  const sent: string[] = []
  const save = (text: string) => Promise.resolve({ ok: sent.push(text) === 1 })
  const check = (text: string) => (text ? undefined : '请输入排序')
  const { value } = await openField(RowInput, 1, { save, check, decimals: 0, modelModifiers: { number: true } })
  const shown = () => [value.value, field('值').value, field('值').getAttribute('aria-invalid')]
  await type('值', '2')
  await type('值', '2')
  expect(shown()).toEqual([2, '2', 'false'])
  await type('值', '')
  expect(toasts().at(-1)).toBe('请输入排序')
  await type('值', '3')
  expect(shown()).toEqual([2, '3', 'true'])
  await escape(field('值'))
  expect([shown(), sent]).toEqual([
    [2, '2', 'false'],
    ['2', '3'],
  ])
})

test('only # and six hex digits pass as a colour', () => {
  const texts = ['#8BC048', '#fff', 'red', '#8bc048;top:0', '#8bc04880', null]
  expect(texts.filter(safeColour)).toEqual(['#8BC048'])
})

test('a colour follows the picker and is told once at the end; Esc puts the old one back', async () => {
  const told: string[] = []
  const { value, page } = await openField(ColourField, '#123456', { onChange: (colour: string) => told.push(colour) })
  const toggle = async (isOpen: boolean) => {
    page.findComponent({ name: 'ElPopover' }).vm.$emit('update:visible', isOpen)
    await settled()
  }
  const pick = async (place: number) => {
    document.querySelectorAll<HTMLElement>('.el-color-predefine__color-selector')[place]!.click()
    await settled()
  }
  await toggle(true)
  await pick(0)
  await pick(1)
  expect([value.value, told]).toEqual(['#f5a623', []])
  await toggle(false)
  await toggle(true)
  await pick(2)
  await escape(document.body)
  expect([value.value, told]).toEqual(['#f5a623', ['#f5a623']])
})
