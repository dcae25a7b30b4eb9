import { ElInput } from 'element-plus'
import { expect, test } from 'vitest'
import { h, ref, type Component } from 'vue'
import { hasAllFiles } from '@/core/blocks'
import { field, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { CodeInput, ColourField, DateField, KeywordInput, NumberInput, PhoneField, RowInput, safeColour } from '.'

async function openField(input: Component, first: unknown, props: object = {}) {
  const value = ref(first)
  const model = () => ({ modelValue: value.value, 'onUpdate:modelValue': (next: unknown) => (value.value = next) })
  const { page } = await openScreen({ render: () => h(input, { placeholder: '值', ...props, ...model() }) })
  return { value, page }
}

async function escape(element: Element) {
  element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await settled()
}

test.each<[object, Record<string, string | number>]>([
  [{}, { '1.5': '1', '1.2万': '12000', '007': '7', '-3': '0', '１２': '12', '12,000 元': '12000', 元: '' }],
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
      '12 300': '12',
      '1，200.50': '1200.50',
      '1,200,300': '1200300',
      '1,2': '1',
      '押金 - 300': '300',
      '1.15万元': '11500',
      '1万2': '12000',
      '2万5000': '25000',
      '1万2千5': '12500',
      '5千': '5000',
      '3千万': '30000000',
      '1999百天照': '1999',
    },
  ],
  [{ digits: true }, { '0571-8888': '05718888' }],
  [
    { min: -1, max: 99, modelModifiers: { number: true } },
    { '-5': -1, '－1': -1, '-': '', '0': 0 },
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
      '0571-88990011': '057188990011',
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
    ['0.01万', 100], // another digit may follow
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
  expect([toasts(), field('值').value]).toEqual([['不能大于500'], '900'])
})

test.each([
  [NumberInput, 900, { max: 500, modelModifiers: { number: true } }, '800', '不能大于500'],
  [PhoneField, '057188990011', {}, '0571-88990012', '手机号不能超过11位'],
])('what was stored when more was allowed holds back no form', async (input, stored, props, typed, told) => {
  const { value, page } = await openField(input, stored, props)
  const form = { $el: page.element }
  const mayBeSaved = () => hasAllFiles(() => form)
  expect([await mayBeSaved(), value.value, toasts()]).toEqual([true, stored, []])
  await type('值', typed)
  expect([await mayBeSaved(), toasts().at(-1)]).toEqual([false, told])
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

test.each([
  [NumberInput, '2680', 4],
  [PhoneField, '13900112233', 11],
  [CodeInput, 'S-2026', 6],
  [DateField, '2026-11-17', 10],
  [ElInput, '王雨晴', 3],
])(
  'the first click into a filled field selects what people replace, the next one places the caret, also after a look elsewhere',
  async (input, filled, end) => {
    await openField(input, filled)
    const click = () => {
      field('值').dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
      field('值').focus()
      field('值').setSelectionRange(end, end)
      field('值').click()
      return field('值').selectionStart
    }
    expect([click(), click()]).toEqual([input === ElInput ? end : 0, end])
    field('值').dispatchEvent(new FocusEvent('focusout', { bubbles: true })) // another window has come to the front
    expect(click()).toBe(end)
  },
)

test('whoever is about to type a number replaces one that is proposed meanwhile, and goes on with what is half typed', async () => {
  const { value } = await openField(NumberInput, '')
  const input = field('值')
  const selected = async (proposed: string) => {
    value.value = proposed
    await settled()
    return [input.selectionStart, input.selectionEnd]
  }
  input.focus()
  expect(await selected('2680')).toEqual([0, 4])
  input.setSelectionRange(4, 4)
  expect(await selected('300')).toEqual([3, 3])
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
