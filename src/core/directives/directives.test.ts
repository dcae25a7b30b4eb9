import { enableAutoUnmount, mount } from '@vue/test-utils'
import { ElButton, ElDialog, ElInput } from 'element-plus'
import { afterEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref, withDirectives, type Directive, type VNode } from 'vue'
import { dialogDrag, drag } from './dragging'
import { fo, focus, inputLimit, Int } from './inputs'
import { preventReClick } from './preventReClick'

enableAutoUnmount(afterEach)
afterEach(() => void vi.useRealTimers())

const show = (render: () => VNode) => mount(defineComponent({ render }), { attachTo: document.body })

/** A field of the kit with a directive; `events` counts what its model was told. */
function field(directive: Directive, value?: unknown) {
  const model = ref('')
  let events = 0
  const changed = (text: string) => {
    model.value = text
    events++
  }
  const screen = show(() =>
    withDirectives(h(ElInput, { modelValue: model.value, 'onUpdate:modelValue': changed }), [[directive, value]]),
  )
  const input = screen.get('input')
  const settle = async () => {
    for (let ticks = 0; ticks < 8; ticks++) await nextTick()
  }
  // as a browser does it: the text stands in the field before its event, and no "change" follows
  const enter = async (text: string, event: string) => {
    input.element.value = text
    await input.trigger(event)
    await settle()
  }
  return {
    input,
    enter,
    async type(text: string) {
      events = 0
      await enter(text, 'input')
      expect(model.value).toBe(input.element.value)
      return input.element.value
    },
    async leave() {
      await input.trigger('blur')
      await settle()
      expect(model.value).toBe(input.element.value)
      return input.element.value
    },
    events: () => events,
  }
}

it.each([
  [2, { '12.345': '12.34', '0': '0', '00': '0', '0.5': '0.5', '.5': '', '1.2.': '1.2', '1.2.3': '1.23', '1a2': '12' }],
  [1, { '12.34': '12.3', '1.': '1.', 'a.5': '' }],
  [0, { '1.5': '15', '007': '0', '0.5': '0', '-3': '3' }],
])('limits a field to %i decimals', async (places, cases) => {
  const { type } = field(inputLimit, places)
  for (const [typed, left] of Object.entries(cases)) expect([typed, await type(typed)]).toEqual([typed, left])
})

it('tells the model once of a number that needs no change, and drops a last point when the field is left', async () => {
  const { type, leave, events } = field(inputLimit, 2)
  await type('12.')
  expect(events()).toBe(1)
  expect(await leave()).toBe('12')
})

it('leaves a text alone while an input method composes it', async () => {
  const { input, enter } = field(inputLimit, 0)
  await enter('1', 'compositionstart')
  await enter('1yi', 'input')
  expect(input.element.value).toBe('1yi')
  await enter('1一', 'compositionend')
  expect(input.element.value).toBe('1')
})

it('takes whole numbers that do not start with 0', async () => {
  const { input, type, enter } = field(Int)
  for (const [typed, left] of Object.entries({ '0': '', '7': '7', x: '', '10': '10', '1.5元': '15' })) {
    await type(typed)
    await enter(typed, 'keyup')
    expect([typed, input.element.value]).toEqual([typed, left])
  }
})

it.each([
  [undefined, [0, 1500, 1000], 2],
  [500, [0, 400, 200, 100], 2],
])('with a quiet period of %s ms, clicks after pauses of %j run the handler %i times', async (quiet, pauses, runs) => {
  vi.useFakeTimers()
  const save = vi.fn()
  const button = show(() =>
    withDirectives(
      h(ElButton, { onClick: save }, () => '保存'),
      [[preventReClick, quiet]],
    ),
  )
  for (const pause of pauses) {
    vi.advanceTimersByTime(pause)
    await button.get('span').trigger('click')
  }
  expect(save).toHaveBeenCalledTimes(runs)
})

it('focuses the field that a control wraps', async () => {
  const text = show(() => withDirectives(h('div', [h('input'), h('textarea')]), [[focus]]))
  await nextTick()
  expect(document.activeElement).toBe(text.get('textarea').element)
  const name = show(() => withDirectives(h(ElInput), [[fo]]))
  expect(document.activeElement).toBe(name.get('input').element)
})

const mouse = (target: EventTarget, type: string, clientX: number, clientY: number) =>
  target.dispatchEvent(new MouseEvent(type, { clientX, clientY, bubbles: true }))

it('drags a dialog by its title bar, never out of the page', async () => {
  const screen = show(() =>
    h(ElDialog, { modelValue: true, title: '退款' }, () => withDirectives(h('p', '金额'), [[dialogDrag]])),
  )
  await vi.waitFor(() => screen.get('p'))
  const box = screen.get<HTMLElement>('.el-dialog').element
  const header = screen.get<HTMLElement>('.el-dialog__header').element
  vi.spyOn(box, 'getBoundingClientRect').mockReturnValue(new DOMRect(300, 100, 400, 200))
  vi.spyOn(document.body, 'clientWidth', 'get').mockReturnValue(1000)
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(600)

  mouse(header, 'mousedown', 500, 110)
  mouse(document, 'mousemove', 520, 140)
  expect([box.style.left, box.style.top]).toEqual(['20px', '30px'])
  mouse(document, 'mousemove', -900, -900)
  expect([box.style.left, box.style.top]).toEqual(['-300px', '-100px'])
  mouse(document, 'mousemove', 2000, 2000)
  expect([box.style.left, box.style.top]).toEqual(['300px', '300px'])
  mouse(document, 'mouseup', 2000, 2000)
  mouse(document, 'mousemove', 520, 140)
  expect(box.style.left).toBe('300px')
})

it('moves an element with the mouse until the button is released', () => {
  const element = show(() => withDirectives(h('div'), [[drag]])).element as HTMLElement
  mouse(element, 'mousedown', 10, 10)
  mouse(document, 'mousemove', -30, 50)
  expect(element.style).toMatchObject({ position: 'absolute', left: '-40px', top: '40px', cursor: 'pointer' })
  mouse(document, 'mouseup', -30, 50)
  mouse(document, 'mousemove', 0, 0)
  expect(element.style).toMatchObject({ left: '-40px', cursor: 'default' })
})
