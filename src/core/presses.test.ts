import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ask, askText, closeQuestions } from './feedback'
import { behindCover, guardPresses } from './presses'

const name = document.createElement('input')
const box = () => document.querySelector<HTMLElement>('.el-message-box')
/** False when the key goes nowhere. */
const strike = (target: Element, code: string, init: KeyboardEventInit = {}, type = 'keydown') =>
  target.dispatchEvent(new KeyboardEvent(type, { code, bubbles: true, cancelable: true, ...init }))

beforeEach(() => {
  guardPresses()
  document.body.replaceChildren(name)
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] })
})
afterEach(async () => {
  closeQuestions()
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

test('a question that comes while somebody types waits for a pause, and isn’t answered by the next key', async () => {
  strike(name, 'KeyW')
  void ask('是否要加载此客户资料')
  for (const code of ['KeyA', 'Space', 'Enter']) {
    await vi.advanceTimersByTimeAsync(500)
    expect([box(), strike(name, code, { isComposing: code === 'Enter' })]).toEqual([null, true])
  }
  await vi.advanceTimersByTimeAsync(2000)
  expect(box()).toBeNull() // the word isn't chosen yet
  name.dispatchEvent(new Event('compositionend', { bubbles: true }))
  await vi.advanceTimersByTimeAsync(1000)
  expect(['Space', 'KeyA', 'Enter'].map((code) => strike(box()!, code))).toEqual([false, false, false])
  await vi.advanceTimersByTimeAsync(1000)
  expect(strike(box()!, 'Enter')).toBe(true)
})

test('after Tab a question can be answered at once, but not by the end of a word', async () => {
  strike(name, 'KeyW')
  strike(name, 'Tab')
  void ask('是否要加载此客户资料')
  await vi.advanceTimersByTimeAsync(1000)
  expect(['Enter', 'KeyA', 'Space'].map((code) => strike(box()!, code))).toEqual([true, false, false])
})

test.each(['Enter', 'click'])('after %s a question comes at once, and takes keys', async (way) => {
  strike(name, 'KeyW')
  if (way === 'Enter') strike(name, way)
  else document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  void ask('确定删除吗？')
  await vi.advanceTimersByTimeAsync(0)
  expect([strike(box()!, 'KeyC', { ctrlKey: true }), strike(box()!, 'Space')]).toEqual([true, true]) // it can be copied
})

test('the second of two quick presses on a button doesn’t answer what the first has opened', async () => {
  const button = document.body.appendChild(document.createElement('button'))
  for (const code of ['Enter', 'Space']) {
    strike(button, code)
    void ask('确定清空吗？')
    await vi.advanceTimersByTimeAsync(200)
    const answer = box()!.querySelector('.el-button--primary')!
    expect([strike(answer, code), strike(box()!, 'Escape')]).toEqual([false, true])
    await vi.advanceTimersByTimeAsync(500)
    expect(strike(answer, code)).toBe(true)
    closeQuestions()
    await vi.runAllTimersAsync()
  }
})

test('a question that a keydown opens isn’t answered by the same press, held or not', async () => {
  const enter = { key: 'Enter' }
  strike(name, 'Enter', enter)
  const answer = askText('请输入名称', () => true)
  await vi.advanceTimersByTimeAsync(0)
  const field = box()!.querySelector('input')!
  expect(strike(field, 'Enter', enter, 'keypress')).toBe(false)
  strike(field, 'Enter', { ...enter, repeat: true })
  field.value = '样片'
  field.dispatchEvent(new Event('input'))
  strike(field, 'Enter', enter)
  expect(await answer).toBe('样片')
})

test('a look-up that nobody answers takes no presses, and is given up by its button or Esc', async () => {
  for (const end of [
    () => document.querySelector<HTMLElement>('.look-up button')!.click(),
    () => strike(name, 'Escape'),
  ]) {
    const looked = behindCover(() => new Promise(() => {}))
    await vi.advanceTimersByTimeAsync(1000)
    expect(strike(name, 'Enter')).toBe(false)
    end()
    expect([await looked, strike(name, 'Enter')]).toEqual([undefined, true])
    await vi.runAllTimersAsync()
  }
})
