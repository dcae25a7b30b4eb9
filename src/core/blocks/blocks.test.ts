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
  expect(await runDelete({ ask: false, send })).toBe(true)
})

test('what hangs on a record stands in the one question that is asked, whatever else would be', async () => {
  const loss = (text: string) => () => Promise.resolve(done(text))
  const send = vi.fn(() => Promise.resolve(done(1)))
  const box = () => [...document.querySelectorAll('.el-message-box__message')].at(-1)?.textContent
  for (const [words, question] of [
    [undefined, '还有 3 门课程。您确认删除吗？'],
    ['确定删除该目录？', '还有 3 门课程。确定删除该目录？'],
    [false, '还有 3 门课程。您确认删除吗？'],
  ] as const) {
    const declined = runDelete({ ask: words, loss: loss('还有 3 门课程。'), send })
    await vi.waitFor(() => expect(box()).toBe(question))
    await pressInBox('取消')
    expect(await declined).toBe(false)
  }
  const unknown = runDelete({ ask: false, loss: () => Promise.resolve(refused()), send })
  await vi.waitFor(() => expect(box()).toMatch(/查不到.*您确认删除吗？/))
  await pressInBox('取消')
  expect(await unknown).toBe(false)
  expect(await runDelete({ ask: false, loss: loss(''), send })).toBe(true)
  expect(await runDelete({ loss: () => Promise.resolve(notSent), send })).toBe(false)
  expect(send).toHaveBeenCalledTimes(1)
})

const question = () => [...document.querySelectorAll('.el-message-box__message')].at(-1)?.textContent

test.each<[string, CallResult<{ total: number } | null>, asked?: string]>([
  ['nothing', done({ total: 0 })],
  ['nothing, in place of an empty page', done(null)],
  ['something', done({ total: 3 }), '3 人在用'],
  ['that nobody may know', refused(), '查不到'],
])('a look for what a save would lose finds %s', async (_, found, asked) => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  const saved = sendKnowing(Promise.resolve(mapData(found, (page) => page!.total > 0 && '3 人在用。保存吗？')), send)
  if (asked) {
    await vi.waitFor(() => expect(question()).toContain(asked))
    expect(send).not.toHaveBeenCalled()
    await pressInBox('确定')
  }
  expect((await saved).ok).toBe(true)
  expect(send).toHaveBeenCalledOnce()
})

test('nothing goes out while no answer comes, and whoever waits long may decide without it', async () => {
  const send = vi.fn(() => Promise.resolve(done(1)))
  expect((await sendKnowing(Promise.resolve(notSent), send)).ok).toBe(false)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const deletion = runDelete({ loss: () => new Promise(() => {}), send })
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(question()).toContain('查不到'))
  expect(send).not.toHaveBeenCalled()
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
