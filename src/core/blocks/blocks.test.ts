import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { pressInBox, toasts } from '@test/page'
import { codeTable, FormDialog, runAction, runDelete, sendKnowing, useFormDialog } from '.'
import { mapData, notSent, type CallResult } from '../request'

enableAutoUnmount(afterEach)

const done = <T>(data: T): CallResult<T> => ({ ok: true, data, msg: '' })
const refused = <T>(): CallResult<T> => ({ ok: false, why: 'refused', msg: '不行' })

afterEach(() => {
  document.body.innerHTML = ''
})

test('a dialog saves once and keeps what was typed when the service refuses', async () => {
  const answers: ((result: CallResult<unknown>) => void)[] = []
  const save = vi.fn(() => new Promise<CallResult<unknown>>((answer) => answers.push(answer)))
  const saved = vi.fn()
  const dialog = useFormDialog({
    blank: () => ({ name: '' }),
    rules: { name: { required: true, message: '请输入名称' } },
    save,
    saved,
  })
  const field = () => h('el-form-item', { prop: 'name' })
  mount(
    defineComponent({ components: { FormDialog }, setup: () => () => h(FormDialog, { dialog, title: '分类' }, field) }),
  )
  const row = { name: '相册' }
  await dialog.edit(row)
  window.dispatchEvent(new Event('keydown')) // the user does it, and not the program
  dialog.form.name = '摆台'
  void dialog.submit()
  void dialog.submit()
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  answers[0]!(refused())
  await flushPromises()
  expect([dialog.visible, dialog.form.name, row.name, saved.mock.calls.length]).toEqual([true, '摆台', '相册', 0])

  void dialog.close()
  await pressInBox('取消')
  expect(dialog.visible).toBe(true)

  void dialog.submit()
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  answers[1]!(done(null))
  await vi.waitFor(() => expect(saved).toHaveBeenCalledOnce())
  expect(dialog.visible).toBe(false)
  expect(toasts()).toContain('保存成功')
})

test('an action warns, asks, and runs only after a yes', async () => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  expect(await runAction({ check: () => '请先勾选', send })).toBe(false)
  expect(toasts()).toContain('请先勾选')
  const declined = runAction({ ask: '确定下架？', declinedText: '已取消', send })
  await pressInBox('取消')
  expect(await declined).toBe(false)
  expect(send).not.toHaveBeenCalled()
  expect(toasts()).toContain('已取消')
  const confirmed = runAction({ ask: '确定下架？', send, okText: '已下架' })
  await pressInBox('确定')
  expect(await confirmed).toBe(true)
})

test('a deletion asks by itself, in the usual words or its own, unless it goes at once', async () => {
  const cases = [
    [undefined, '您确认删除吗', '友情提示'],
    ['确定删除该角色？', '确定删除该角色', '提示'],
  ] as const
  const send = vi.fn(() => Promise.resolve(done(1)))
  for (const [words, question, title] of cases) {
    const declined = runDelete({ ask: words, send })
    const box = () => [...document.querySelectorAll('.el-message-box')].at(-1)?.textContent
    await vi.waitFor(() => expect(box()).toMatch(new RegExp(`^${title}.*${question}`)))
    await pressInBox('取消')
    expect(await declined).toBe(false)
  }
  expect([send.mock.calls.length, toasts().at(-1)]).toEqual([0, '已取消删除'])
  expect(await runDelete({ atOnce: true, send })).toBe(true)
})

const question = () => [...document.querySelectorAll('.el-message-box__message')].at(-1)?.textContent
const found = (text: string | false) => () => Promise.resolve(done(text))

test('what hangs on a record stands in the one question that is asked, whatever else would be', async () => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  for (const [action, asked] of [
    [{}, '还有 3 门课程。您确认删除吗？'],
    [{ ask: '确定删除该目录？' }, '还有 3 门课程。确定删除该目录？'],
    [{ atOnce: true }, '还有 3 门课程。您确认删除吗？'],
  ] as const) {
    const declined = runDelete({ ...action, loss: found('还有 3 门课程。'), send })
    await vi.waitFor(() => expect(question()).toBe(asked))
    await pressInBox('取消')
    expect(await declined).toBe(false)
  }
  expect(await runDelete({ atOnce: true, loss: found(false), send })).toBe(true)
  expect(await runDelete({ loss: () => Promise.resolve(notSent), send })).toBe(false)
  expect(send).toHaveBeenCalledTimes(1)
})

test.each<[string, CallResult<{ total: number } | null>, asked?: string]>([
  ['nothing', done({ total: 0 })],
  ['nothing, in place of an empty page', done(null)],
  ['something', done({ total: 3 }), '3 人在用。保存吗？'],
  ['that nobody may know', refused(), '暂时查不到是否会影响其他数据。保存吗？'],
])('a look for what a save would lose finds %s', async (_, reply, asked) => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  const loss = () => Promise.resolve(mapData(reply, (page) => page!.total > 0 && '3 人在用。'))
  const saved = sendKnowing({ loss, ask: '保存吗？' }, send)
  if (asked) {
    await vi.waitFor(() => expect(question()).toBe(asked))
    expect(send).not.toHaveBeenCalled()
    await pressInBox('确定')
  }
  expect((await saved).ok).toBe(true)
  expect(send).toHaveBeenCalledOnce()
})

test('what must not be done waits for its look, and only who may never be told decides', async () => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  expect(await runDelete({ rule: found('已有退款，不能删除'), send })).toBe(false)
  expect(toasts().at(-1)).toBe('已有退款，不能删除')
  expect(await runDelete({ rule: () => Promise.resolve(notSent), send })).toBe(false)

  const boxes = () => document.querySelectorAll('.el-message-box').length
  const before = boxes()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let answer!: (found: CallResult<string>) => void
  const rule = () => new Promise<CallResult<string>>((resolve) => (answer = resolve))
  const deletion = runDelete({ rule, send })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(boxes()).toBe(before)
  vi.useRealTimers()
  answer(done('已审核，不能删除'))
  expect([await deletion, toasts().at(-1)]).toEqual([false, '已审核，不能删除'])

  const unknown = runDelete({ rule: () => Promise.resolve(refused()), send })
  await vi.waitFor(() => expect(question()).toMatch(/查不到.*您确认删除吗？/))
  expect(send).not.toHaveBeenCalled()
  await pressInBox('确定')
  expect([await unknown, send.mock.calls.length]).toEqual([true, 1])
})

test('what has come about while the user was asked counts where it is a rule or money', async () => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  let reason = ''
  const deletion = runDelete({ rule: () => found(reason)(), send })
  await vi.waitFor(() => expect(question()).toBe('您确认删除吗？'))
  reason = '刚刚有了退款，不能删除'
  await pressInBox('确定')
  expect([await deletion, toasts().at(-1)]).toEqual([false, reason])

  let sum = 100
  const known = runDelete({ loss: () => found(`已收款 ${sum} 元。`)(), isMoney: true, send })
  await vi.waitFor(() => expect(question()).toContain('已收款 100 元'))
  sum = 200
  await pressInBox('确定')
  await vi.waitFor(() => expect(question()).toContain('已收款 200 元'))
  expect(send).not.toHaveBeenCalled()
  await pressInBox('确定')
  expect([await known, send.mock.calls.length]).toEqual([true, 1])
})

test('while it is looked up what hangs on a deed, nothing behind can be pressed, and who waits sees why', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const send = vi.fn(() => Promise.resolve(done(1)))
  const pressed = vi.fn()
  const { element } = mount(
    { render: () => h('button', { onClick: pressed, onKeydown: pressed }) },
    { attachTo: document.body },
  )
  const useIt = () => {
    element.click()
    element.dispatchEvent(new KeyboardEvent('keydown', { code: 'Enter', bubbles: true }))
    return pressed.mock.calls.length
  }
  const mask = () => document.querySelector('.el-loading-mask')?.textContent
  const deletion = runDelete({ loss: () => new Promise(() => {}), send })
  expect([useIt(), mask()]).toEqual([0, undefined])
  await vi.advanceTimersByTimeAsync(600)
  expect([useIt(), mask()]).toEqual([0, expect.stringContaining('正在查询')])
  // the user can decide without it
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(question()).toContain('查不到'))
  expect([useIt(), send.mock.calls.length]).toEqual([2, 0])
  await pressInBox('确定')
  expect(await deletion).toBe(true)
})

test('codes compare as text, and an unknown one shows when it is a word', () => {
  const status = codeTable({
    onShelf: { code: 1, text: '上架', color: 'success' },
    offShelf: { code: 0, text: '下架' },
  })
  expect(['1', 9, '寄存', null].map(status.text)).toEqual(['上架', '', '寄存', ''])
  expect([status.is('1', 'onShelf'), status.is(1, 'offShelf'), status.is(0, 'onShelf', 'offShelf')]).toEqual([
    true,
    false,
    true,
  ])

  const shelf = codeTable({ on: 1, off: 0, lost: 2 }, { off: '下架', on: { text: '上架', color: 'success' } })
  expect(shelf.options).toEqual([
    { value: 0, label: '下架' },
    { value: 1, label: '上架' },
  ])
  expect([shelf.codes, shelf.color('1'), shelf.has(2)]).toEqual([{ off: 0, on: 1 }, 'success', false])
})
