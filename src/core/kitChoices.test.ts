import { ElTag } from 'element-plus'
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive, ref, type Component } from 'vue'
import { hasAllFiles } from '@/core/blocks'
import { click, settled, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { ElCascader, ElSelect } from './kitChoices'

const options = ['礼服租赁', '场地租赁', '场地'].map((label, place) => ({ value: place + 1, label }))
const tree = [{ value: 9, label: '租赁收入', children: options }]

/** A form with one field, and what somebody types and presses in it. */
async function openField(field: unknown, props: Record<string, unknown>, chosen: unknown) {
  const value = ref(chosen)
  const changes: unknown[] = []
  const take = (taken: unknown) => (value.value = taken)
  const form = () =>
    h('form', [
      h(field as Component, {
        ...props,
        modelValue: value.value,
        'onUpdate:modelValue': take,
        onChange: (taken: unknown) => changes.push(taken),
      }),
    ])
  await openScreen(defineComponent(() => form))
  const whole = { $el: document.body }
  const input = [...document.querySelectorAll<HTMLInputElement>('form input')].at(-1)!
  input.focus()
  return {
    value,
    input,
    changes,
    save: () => hasAllFiles(() => whole),
    async type(text: string) {
      input.dispatchEvent(new InputEvent('beforeinput', { bubbles: true }))
      const { value, selectionStart, selectionEnd } = input
      input.value = value.slice(0, selectionStart!) + text + value.slice(selectionEnd!)
      input.dispatchEvent(new InputEvent('input', { bubbles: true }))
      await settled()
    },
    /** False where the browser does nothing more with the key: send the form, above all. */
    async press(key: string) {
      const isLeft = input.dispatchEvent(
        new KeyboardEvent('keydown', { key, code: key, bubbles: true, cancelable: true }),
      )
      await nextTick() // the page has followed the key before the browser does
      if (key === 'Tab') {
        input.dispatchEvent(new Event('change', { bubbles: true }))
        input.blur()
      }
      await settled()
      return isLeft
    },
  }
}

/** A click on what doesn't take the focus: the arrow or × of another field. */
async function clickBeside() {
  for (const type of ['mousedown', 'mouseup', 'click'])
    document.body.dispatchEvent(new MouseEvent(type, { bubbles: true }))
  await settled()
}

const clickArrow = (input: Element) =>
  click(input.closest('.el-select, .el-cascader')!.querySelector('.el-select__suffix, .icon-arrow-down'))

const fields = [
  ['select', ElSelect, { options }, 2, 1],
  ['tree', ElCascader, { options: tree }, [9, 2], [9, 1]],
] as const

test.each(fields)(
  'in a %s, Enter chooses the first that is found, and sends no form',
  async (_, field, props, chosen, first) => {
    const { value, type, press } = await openField(field, props, chosen)
    await type('租赁')
    expect(await press('Enter')).toBe(false)
    expect(value.value).toEqual(first)
  },
)

test('a name that was mistyped at first chooses as well', async () => {
  const { value, type, press } = await openField(ElSelect, { options }, 2)
  await type('礼服x')
  const input = document.querySelector<HTMLInputElement>('form input')!
  input.value = ''
  await type('礼服')
  await press('Enter')
  expect(value.value).toBe(1)
})

test.each(fields)('whoever only looks at a %s, or finds nothing, keeps the choice', async (_, field, props, chosen) => {
  for (const text of ['', '婚车']) {
    const { value, type, press } = await openField(field, props, chosen)
    if (text) await type(text)
    for (const _ of ['first', 'second']) expect(await press('Enter')).toBe(false)
    expect(value.value).toEqual(chosen)
  }
})

test('what a service is still looking for is none of the choices from before', async () => {
  const remote = { options, remote: true, remoteMethod: () => {}, debounce: 0, loading: true }
  const { value, type, press } = await openField(ElSelect, remote, undefined)
  await type('婚车')
  expect(await press('Enter')).toBe(false)
  expect(value.value).toBeUndefined()
})

test.each(['Enter', 'Tab'])('a new name is taken as it was typed, also with %s', async (key) => {
  for (const several of [false, true]) {
    const props = { options, allowCreate: true, filterable: true, multiple: several }
    const { value, type, press } = await openField(ElSelect, props, several ? [] : undefined)
    await type('租赁')
    await press(key)
    expect(value.value).toEqual(several ? ['租赁'] : '租赁')
  }
})

test('of thousands of choices the first are drawn, with the one that is chosen; a name finds any', async () => {
  const stores = Array.from({ length: 3000 }, (_, id) => ({ value: id, label: `晨光摄影${id}店` }))
  const drawn = () => [...document.querySelectorAll('[role=option]')].map(({ textContent }) => textContent)
  const { value, type, press } = await openField(ElSelect, { options: stores }, 2500)
  expect([document.querySelector('form')!.textContent, drawn().length]).toEqual(['晨光摄影2500店', 102])
  expect(drawn().at(-1)).toBe('还有2899项，请输入名称查找')
  await type('影2999')
  expect(drawn()).toEqual(['晨光摄影2999店'])
  await press('Enter')
  expect([value.value, document.querySelector('form')!.textContent]).toEqual([2999, '晨光摄影2999店'])
})

test('a name that is typed before the tree has come is found when it comes, also after an early Enter', async () => {
  const props = reactive({ options: [] as typeof tree })
  const { value, type, press } = await openField(ElCascader, props, undefined)
  await type('场')
  await type('地')
  await press('Enter')
  props.options = tree
  await settled()
  await press('Enter')
  expect(value.value).toEqual([9, 3])
})

test.each([
  ['微信', 2],
  ['支付宝', 1], // as it was
  ['刷卡', 1],
])('%s, typed where only the present choice has come, chooses %s', async (text, chosen) => {
  const props = reactive({ options: [{ value: 1, label: '' }] })
  const { value, type, press } = await openField(ElSelect, props, 1)
  await type(text)
  await press('Tab')
  props.options = ['支付宝', '微信', '微信转账'].map((label, place) => ({ value: place + 1, label }))
  await settled()
  expect(value.value).toBe(chosen)
})

test.each(fields)(
  'in a %s, a whole name chooses what has it, though a longer one is found before that',
  async (_, field, props, chosen) => {
    for (const key of ['Enter', 'Tab']) {
      const { value, type, press } = await openField(field, props, chosen)
      await type('场地')
      await press(key)
      expect([value.value].flat().at(-1)).toBe(3)
    }
  },
)

test.each([undefined, [9, 1]])('a tree that had %s shows the whole name that was typed', async (chosen) => {
  const { value, input, type } = await openField(ElCascader, { options: tree, showAllLevels: false }, chosen)
  await type('场地')
  input.blur()
  await settled()
  expect([value.value, input.value]).toEqual([[9, 3], '场地'])
})

test.each(fields)('whoever saves before a %s has come saves what was typed', async (_, field, { options }, chosen) => {
  const props = reactive({ options: [] as object[] })
  const { value, type, press } = await openField(field, props, Array.isArray(chosen) ? [] : 1)
  await type('场地')
  await press('Tab')
  const saved = hasAllFiles(() => ({ $el: document.body })).then(() => value.value)
  await settled()
  if (Array.isArray(value.value)) value.value = [] // as whoever has no path to give does with each drawing
  props.options = [...options]
  expect([await saved].flat().at(-1)).toBe(3)
})

test.each([
  ['万达', '万达'],
  ['达店', undefined], // there are two
  ['南京', undefined], // it is closed
  ['婚车', undefined],
])('%s, typed before a long list has come, chooses %s; what is typed later is found', async (text, chosen) => {
  const names = Array.from({ length: 150 }, (_, place) => `晨光${place}店`)
  Object.assign(names, { 3: '北京万达店', 5: '南京店', 140: '苏州万达店', 141: '万达' })
  const props = reactive({ options: [] as object[] })
  const { value, type, press } = await openField(ElSelect, props, undefined)
  await type(text)
  await press('Tab')
  const field = document.querySelector<HTMLInputElement>('form input')!
  props.options = names.map((label) => ({ value: label, label, disabled: label === '南京店' }))
  await settled()
  expect(value.value).toBe(chosen)
  field.select() // as whoever comes to it does
  await type('苏州')
  await press('Enter')
  expect(value.value).toBe('苏州万达店')
})

test.each(fields)(
  'a %s takes what names one choice when it is left, and holds a save with anything else',
  async (...given) => {
    const [, field, props, , first] = given
    const { value, input, changes, type, press, save } = await openField(field, props, first)
    await type('场地')
    await press('Tab')
    expect([await save(), changes.length, [value.value].flat().at(-1)]).toEqual([true, 1, 3])

    const searched = vi.fn((event: Event) => event.preventDefault())
    input.form!.addEventListener('submit', searched)
    for (const [text, told] of [
      ['租赁', '“租赁”有多个，请选择其中一个'],
      ['婚车', '没有找到“婚车”，请重新选择'],
    ] as const) {
      input.focus()
      input.select()
      await type(text)
      await press('Tab')
      input.focus()
      input.click() // to look again
      await settled()
      input.blur()
      await settled()
      expect([input.value, toasts().at(-1)]).toEqual([text, told])
      input.form!.requestSubmit()
      expect([await save(), searched.mock.calls.length]).toEqual([false, 0])
    }
    input.focus()
    await press('Escape')
    input.blur()
    await settled()
    input.form!.requestSubmit()
    expect([await save(), searched.mock.calls.length, changes.length]).toEqual([true, 1, 1])
  },
)

test.each(fields)(
  'who picks from the list of a %s what they couldn’t name is told no more',
  async (_, field, props, chosen) => {
    for (const before of [undefined, chosen]) {
      const { value, input, type, press, save } = await openField(field, props, before)
      await type('租赁')
      await press('Tab')
      input.focus()
      input.click()
      await settled()
      const list = '.el-select-dropdown__item, .el-cascader__suggestion-item'
      ;[...document.querySelectorAll<HTMLElement>(list)].at(-2)!.click()
      await settled()
      expect([value.value, input.getAttribute('aria-invalid'), await save()]).toEqual([chosen, 'false', true])
    }
  },
)

test.each(fields)(
  'what is typed into a %s counts wherever its list closes, and is told while it names nothing',
  async (...given) => {
    const [, field, props, chosen, first] = given
    for (const close of [clickBeside, clickArrow]) {
      const { value, input, type, save } = await openField(field, props, chosen)
      await click(input)
      await type('礼服')
      await close(input)
      expect([value.value, document.activeElement === input]).toEqual([first, true])
      await type('婚车')
      await close(input)
      await type('场地')
      expect([input.value, toasts().at(-1)]).toEqual(['场地', '没有找到“婚车”，请重新选择'])
      expect([await save(), [value.value].flat().at(-1)]).toEqual([true, 3]) // with Ctrl+S, say
    }
  },
)

test.each(fields)('a red text in a %s is gone with its record', async (_, field, props, chosen) => {
  const { value, input, type, press, save } = await openField(field, props, undefined)
  for (const next of [() => input.form!.reset(), () => (value.value = chosen)]) {
    await type('婚车')
    await press('Tab')
    expect(await save()).toBe(false)
    next()
    await settled()
    expect([input.value.includes('婚车'), await save()]).toEqual([false, true])
    input.focus()
  }
})

test('whoever comes back to a text that names nothing sees all choices; one that names several narrows them', async () => {
  const { input, type, press } = await openField(ElSelect, { options }, 2)
  for (const [text, offered] of [
    ['婚车', 3],
    ['租赁', 2],
  ] as const) {
    await type(text)
    await press('Tab')
    input.focus()
    await click(input)
    const shown = [...document.querySelectorAll<HTMLElement>('[role=option]')].filter(({ style }) => !style.display)
    expect([shown.length, input.selectionEnd]).toEqual([offered, 2])
  }
})

test.each([
  ['9', undefined, '“09:00”不能选择'], // and isn't 09:30
  ['10', undefined, '没有找到“10”，请重新选择'],
  ['1', undefined, '没有找到“1”，请重新选择'],
  ['9点半', '09:30', undefined],
  ['10:', '10:30', undefined],
])('%s is the time %s', async (text, chosen, told) => {
  const times = ['09:00', '09:30', '10:30'].map((value) => ({ value, label: value, disabled: value === '09:00' }))
  for (const key of ['Enter', 'Tab']) {
    const { value, type, press } = await openField(ElSelect, { options: times }, undefined)
    await type(text)
    await press(key)
    expect([value.value, toasts().at(-1)]).toEqual([chosen, told])
  }
})

test('a tree that comes very late has the name, too', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const props = reactive({ options: [] as typeof tree })
  const { value, type, press } = await openField(ElCascader, props, undefined)
  await type('礼服')
  await press('Tab')
  await vi.advanceTimersByTimeAsync(4000)
  expect(toasts()).toEqual(['没有找到“礼服”，请重新选择'])
  props.options = tree
  await settled()
  expect(value.value).toEqual([9, 1])
})

test('of several choices, one that is named is added; what has found one already adds nothing', async () => {
  const { value, input, type, press, save } = await openField(
    ElSelect,
    { options, multiple: true, filterable: true },
    [2],
  )
  await type('礼服')
  for (const _ of ['first', 'second']) expect(await press('Enter')).toBe(false)
  expect(value.value).toEqual([2, 1])
  await press('Tab')
  input.focus()
  await type('租赁')
  await press('Enter') // it is chosen already
  await press('Tab')
  expect([await save(), value.value]).toEqual([true, [2, 1]])
  await click(document.querySelectorAll<HTMLElement>('.el-tag__close')[1])
  await type('礼服')
  await press('Tab')
  expect(value.value).toEqual([2, 1])
})

test('keys choose several in one go, and one more Enter ends that', async () => {
  const { value, input, type, press } = await openField(ElSelect, { options, multiple: true }, [])
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter', 'ArrowDown', 'Enter', 'Enter']) await press(key)
  expect([value.value, input.getAttribute('aria-expanded')]).toEqual([[1, 2], 'false'])
  await type('场地') // which is the name of another one, too
  for (const _ of ['first', 'second']) await press('Enter')
  expect([value.value, input.getAttribute('aria-expanded')]).toEqual([[1, 2, 3], 'false'])
})

test('what an input method composes in a closed tree is looked for when it is whole', async () => {
  const { value, input, press } = await openField(ElCascader, { options: tree }, undefined)
  input.dispatchEvent(new CompositionEvent('compositionstart', { bubbles: true }))
  for (const text of ['c', '场地']) {
    input.value = text
    input.dispatchEvent(new InputEvent('input', { bubbles: true, isComposing: true }))
    await settled()
    expect([toasts(), value.value]).toEqual([[], undefined])
  }
  input.dispatchEvent(new CompositionEvent('compositionend', { bubbles: true }))
  await press('Tab')
  expect(value.value).toEqual([9, 3])
})

test('Tab goes past the × of a choice, but not past that of a label on the page', async () => {
  const page = () => [
    h(ElTag, { closable: true }),
    h(ElSelect as unknown as Component, { options, multiple: true, modelValue: [1] }),
  ]
  await openScreen(defineComponent(() => page))
  await settled()
  expect([...document.querySelectorAll<HTMLElement>('.el-tag__close')].map(({ tabIndex }) => tabIndex)).toEqual([0, -1])
})

test('a tree takes several, too, one by one', async () => {
  const { value, input, type, press, save } = await openField(
    ElCascader,
    { options: tree, props: { multiple: true, emitPath: false }, filterable: true },
    [2],
  )
  await type('礼服')
  await press('Enter')
  await press('Tab')
  expect([await save(), value.value]).toEqual([true, [2, 1]])
  input.focus()
  await type('婚车')
  await press('Tab')
  expect([await save(), input.value, value.value]).toEqual([false, '婚车', [2, 1]])
  input.focus()
  input.select()
  await type('场地')
  await press('Tab')
  expect([await save(), value.value]).toEqual([true, [2, 1, 3]])
})

test('whoever saves while a service looks for what was typed waits, and saves that', async () => {
  const props = reactive({ options: [] as typeof options, remote: true, remoteMethod: () => {}, loading: true })
  const { value, type, press, save } = await openField(ElSelect, props, undefined)
  await type('婚车')
  await press('Tab')
  const saved = save().then(() => value.value)
  await settled()
  Object.assign(props, { options: [{ value: 7, label: '婚车租赁' }], loading: false })
  expect(await saved).toBe(7)
})
