import { mount } from '@vue/test-utils'
import { ElButton, ElInput, ElSelect } from 'element-plus'
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, reactive, ref, type VNodeChild } from 'vue'
import { button, dialog, field, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import {
  filledForm,
  FormDialog,
  FormPage,
  PlainDialog,
  runAction,
  TabsPage,
  useAnswer,
  useEscape,
  useFormDialog,
  usePolling,
  whileShown,
} from '.'
import { ask } from '../feedback'
import { whileBusy } from '../presses'
import type { CallResult } from '../request'
import { tellOfWait } from '../request/longWaits'
import { hasUnsavedWork, useUnsavedWork } from '../unsavedWork'
import { ImageViewer } from '../widgets'

interface Named {
  name: string
}

/** Calls whose answers the test gives when it likes. */
function slowCalls<T>() {
  const waiting: ((result: CallResult<T>) => void)[] = []
  return {
    waiting,
    call: () => new Promise<CallResult<T>>((answer) => waiting.push(answer)),
    async answer(data: T) {
      waiting.shift()!({ ok: true, data, msg: '' })
      await settled()
    },
  }
}

const nameField = (form: Named) =>
  h(ElInput, { placeholder: '名称', modelValue: form.name, 'onUpdate:modelValue': (name) => (form.name = name) })

async function openWith<State>(use: () => State, view: (state: State) => VNodeChild = () => null) {
  let state!: State
  const screen = await openScreen(
    defineComponent(() => {
      state = use()
      return () => view(state)
    }),
  )
  return { ...screen, state }
}

async function openForm(options: Partial<Parameters<typeof useFormDialog<Named>>[0]> = {}) {
  const saves = slowCalls<unknown>()
  const { state: form, go } = await openWith(
    () => useFormDialog<Named>({ blank: () => ({ name: '' }), save: saves.call, ...options }),
    (state) => h(FormDialog, { dialog: state, title: '分类' }, () => nameField(state.form)),
  )
  return { form, saves, go }
}

async function escape(init: KeyboardEventInit = {}) {
  await settled()
  dialog()!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape', bubbles: true, ...init }))
  await settled()
}

test('a record that comes late neither opens its dialog again nor replaces what is typed into the next', async () => {
  const loads = slowCalls<Named>()
  const { form } = await openForm({ load: loads.call })
  void form.edit({ name: '相册' })
  await escape()
  await loads.answer({ name: '相册' })
  expect(dialog()).toBeUndefined()

  void form.edit({ name: '相册' })
  await escape()
  await form.add()
  await type('名称', '摆台')
  await loads.answer({ name: '相册' })
  expect([field('名称').value, form.isNew, form.loading]).toEqual(['摆台', true, false])
})

test('a record that is gone isn’t edited as a blank one', async () => {
  const loads = slowCalls<Named | null>()
  const { form } = await openForm({ load: loads.call as () => Promise<CallResult<Named>> })
  void form.edit({ name: '相册' })
  await settled()
  await loads.answer(null)
  expect([dialog(), toasts().at(-1)]).toEqual([undefined, '该内容不存在或已删除'])
})

test("a dialog can't be closed while it saves, and the answer closes no later opening", async () => {
  const { form, saves } = await openForm()
  await form.edit({ name: '相册' })
  await press('确定')
  await escape()
  await press('取消')
  await press('关闭此对话框')
  expect(dialog()).toBeDefined()

  await form.edit({ name: '摆台' })
  await saves.answer(null)
  expect([field('名称').value, form.saving]).toEqual(['摆台', false])
})

test('Esc ends a wait only in the dialog that is held by its save, also without the note', async () => {
  const { form, saves } = await openForm()
  const [stop, stopOther] = [vi.fn(), vi.fn()]
  onTestFinished(tellOfWait(stopOther))
  await form.add()
  await escape()
  expect(dialog()).toBeUndefined()

  await form.edit({ name: '相册' })
  await press('确定')
  await escape()
  onTestFinished(tellOfWait(stop))
  const question = ask('继续？')
  await escape()
  await question
  document.querySelector<HTMLElement>('.el-notification__closeBtn')!.click()
  await press('关闭此对话框')
  expect(stop).not.toHaveBeenCalled()
  await escape()
  expect(stop).toHaveBeenCalled()
  expect(stopOther).not.toHaveBeenCalled()
  await saves.answer(null)
})

const saveButton = (save: () => unknown) => h(ElButton, { type: 'primary', onClick: save }, () => '保存')
const frames: Record<string, (save: () => unknown, form: VNodeChild) => VNodeChild> = {
  'a dialog that confirms': (confirm, form) => h(PlainDialog, { title: '', confirm, confirmText: '保存' }, () => form),
  'a dialog with a button in its content': (save, form) =>
    h(PlainDialog, { title: '' }, () => [form, saveButton(() => runAction({ send: save as never }))]),
  'a page with a button of its own': (save, form) =>
    h(FormPage, { title: '' }, { default: () => form, footer: () => saveButton(() => whileBusy(save as never)) }),
}
test.each(Object.keys(frames))('%s takes no keys while it saves', async (frame) => {
  const saves = slowCalls<unknown>()
  await openWith(
    () => undefined,
    () => frames[frame]!(saves.call, h(ElInput, { placeholder: '名称' })),
  )
  const takesKeys = () => field('名称').closest('[inert]') === null
  expect(takesKeys()).toBe(true)
  await press('保存')
  expect(takesKeys()).toBe(false)
  await saves.answer(null)
  expect(takesKeys()).toBe(true)
})

test('Ctrl+S presses the button of a long form, also from a picker, says where it can’t, and is a dialog’s own', async () => {
  const save = vi.fn()
  const { state } = await openWith(
    () => {
      const on = reactive({ picker: false, dialog: false, loading: true })
      useEscape(() => on.picker, vi.fn())
      return on
    },
    ({ loading, dialog }) => [
      h(FormPage, { title: '' }, { footer: () => h(ElButton, { type: 'primary', disabled: loading, onClick: save }) }),
      dialog && h(PlainDialog, { title: '' }),
    ],
  )
  async function callsAfter(changed: Partial<typeof state>) {
    Object.assign(state, changed)
    await settled()
    window.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyS', ctrlKey: true }))
    await settled()
    return save.mock.calls.length
  }
  expect([await callsAfter({}), toasts().at(-1)]).toEqual([0, '现在还不能保存，请检查内容或稍后再试'])
  expect(await callsAfter({ loading: false })).toBe(1)
  expect(await callsAfter({ picker: true })).toBe(2)
  expect(await callsAfter({ dialog: true })).toBe(2)
})

test('who opens a dialog is in its first field, which nothing marks as left', async () => {
  const onBlur = vi.fn()
  await openWith(
    () => undefined,
    () => h(PlainDialog, { title: '' }, () => h(ElInput, { placeholder: '名称', onBlur })),
  )
  expect([document.activeElement, onBlur.mock.calls]).toEqual([field('名称'), []])
})

test('one after the other: the next form is there with the answer, and keeps what is typed while the list loads', async () => {
  const reloads = slowCalls<unknown>()
  const { form, saves } = await openForm({ list: { rows: [], failed: false, reload: reloads.call as never } })
  await form.add({ name: '相册' })
  const saved = form.submitAndAdd()
  await settled()
  await saves.answer(1)
  expect(field('名称').value).toBe('')
  await type('名称', '摆台')
  await reloads.answer(null)
  await saved
  expect([field('名称').value, form.isNew]).toEqual(['摆台', true])
})

test('changes are asked about while the dialog still stands, and never after a save', async () => {
  const { form, saves } = await openForm()
  await form.add()
  await type('名称', '摆台')
  await escape()
  expect([dialog() !== undefined, hasUnsavedWork()]).toEqual([true, true])
  await pressInBox('取消')
  await press('确定', dialog())
  await saves.answer(null)
  expect([dialog(), hasUnsavedWork()]).toEqual([undefined, false])
  expect(() => button('取消')).toThrow()
})

test('what the program fills in, also late, is no change, and what the user takes back neither', async () => {
  const { form } = await openForm()
  for (const way of [escape, () => press('取消'), () => press('关闭此对话框')]) {
    await form.add({ name: '相册' })
    await settled()
    form.form.name = '摆台'
    await way()
    expect(dialog()).toBeUndefined()
  }
  await form.edit({ name: '相册' })
  await type('名称', '摆台')
  await type('名称', '相册')
  await escape()
  expect(dialog()).toBeUndefined()
})

test('a dialog of any kind asks for what was typed in it, or by whoever shows it', async () => {
  const Note = defineComponent(() => {
    const form = ref({ name: '' })
    useUnsavedWork(() => form.value.name !== '')
    return () => nameField(form.value)
  })
  async function expectQuestion() {
    await type('名称', '摆台')
    await escape()
    await pressInBox('取消')
    expect(dialog()).toBeDefined()
    await escape()
    await pressInBox('确定')
    expect(dialog()).toBeUndefined()
  }
  const Around = defineComponent({ render: () => h(PlainDialog, { title: '备注' }, () => h(Note)) })
  const Beside = defineComponent({
    setup() {
      const form = ref({ name: '' })
      useUnsavedWork(() => form.value.name !== '')
      return () => h(PlainDialog, { title: '备注' }, () => nameField(form.value))
    },
  })
  const { state } = await openWith(
    () => {
      const form = ref({ name: '' })
      const isOpen = ref(false)
      return {
        open: [useAnswer(Around), useAnswer(Beside)],
        form,
        isOpen,
        work: useUnsavedWork(() => form.value.name !== ''),
      }
    },
    ({ isOpen, form, work }) =>
      h(
        PlainDialog,
        { title: '备注', modelValue: isOpen.value, 'onUpdate:modelValue': (now) => (isOpen.value = now), work },
        () => nameField(form.value),
      ),
  )
  for (const open of state.open) {
    void open()
    await settled()
    await expectQuestion()
  }
  state.isOpen.value = true
  await settled()
  await expectQuestion()
})

test('Esc closes the enlarged picture on top, then the form under it, and the focus goes back', async () => {
  const { form } = await openForm()
  const opener = document.body.appendChild(document.createElement('button'))
  opener.focus()
  await form.add()
  await settled()
  const picture = mount(ImageViewer, {
    props: { urls: ['/a.jpg'], onClose: () => picture.unmount() },
    attachTo: document.body,
  })
  await settled()
  const pressEscape = () =>
    document.activeElement!.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape', bubbles: true }),
    )
  pressEscape()
  await settled()
  expect([document.querySelector('.image-viewer'), dialog() === undefined]).toEqual([null, false])
  ;(document.activeElement as HTMLElement).blur()
  await escape()
  expect([dialog(), document.activeElement]).toEqual([undefined, opener])
})

test('Esc closes the open list of a select, then the dialog around it', async () => {
  const { state: form } = await openWith(
    () => useFormDialog<Named>({ blank: () => ({ name: '' }), save: slowCalls<unknown>().call }),
    (state) => h(FormDialog, { dialog: state, title: '分类' }, () => h(ElSelect, { options: [{ value: 1 }] })),
  )
  await form.add()
  const select = dialog()!.querySelector<HTMLInputElement>('[role=combobox]')!
  select.click()
  for (const isLeft of [true, false]) {
    await settled()
    select.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape', bubbles: true }))
    await settled()
    expect(dialog() !== undefined).toBe(isLeft)
  }
})

test('the check speaks before anything is sent', async () => {
  const { form, saves } = await openForm({ check: ({ name }) => (name ? undefined : '请先起名') })
  await form.add()
  await press('确定')
  expect([toasts().at(-1), saves.waiting.length, form.saving]).toEqual(['请先起名', 0, false])
})

test('Esc that ends a composition leaves the dialog open', async () => {
  const { form } = await openForm()
  await form.add()
  await escape({ key: 'Process', isComposing: true })
  expect(dialog()).toBeDefined()
  await escape()
  expect(dialog()).toBeUndefined()
})

test('a dialog goes out of sight with its screen and comes back as it was', async () => {
  const { form, go } = await openForm()
  await form.add()
  await type('名称', '摆台')
  await go('/elsewhere')
  expect(dialog()).toBeUndefined()
  await go('/screen')
  expect(field('名称', dialog()).value).toBe('摆台')
})

const RenameDialog = defineComponent({
  props: { name: { type: String, required: true } },
  emits: { answer: (name: string) => typeof name === 'string' },
  setup(props, { emit }) {
    const form = ref({ name: props.name })
    const confirm = () => emit('answer', form.value.name)
    return () => h(PlainDialog, { title: '改名', confirm }, () => nameField(form.value))
  },
})

test('an awaited dialog answers once, starts afresh, follows its screen and ends with it', async () => {
  const {
    state: askName,
    go,
    close,
  } = await openWith(() => useAnswer(() => Promise.resolve({ default: RenameDialog })))
  const [first, second] = [askName({ name: '相册' }), askName({ name: '相框' })]
  await settled()
  await type('名称', '摆台')
  await go('/elsewhere')
  expect(dialog()).toBeUndefined()
  await go('/screen')
  await press('确定')
  expect([await first, await second, dialog()]).toEqual(['摆台', undefined, undefined])

  const declined = askName({ name: '挂历' })
  await settled()
  expect(field('名称').value).toBe('挂历')
  await press('取消')
  expect(await declined).toBeUndefined()

  const left = askName({ name: '挂历' })
  await settled()
  close()
  expect([await left, document.querySelector('.el-dialog')]).toEqual([undefined, null])
})

test('a form in an awaited dialog answers with what was saved, or with nothing when it is closed', async () => {
  const saves = slowCalls<number>()
  const AddDialog = defineComponent({
    emits: ['answer'],
    setup(_, { emit }) {
      const form = useFormDialog({ blank: () => ({ name: '' }), save: saves.call, saved: (id) => emit('answer', id) })
      void form.add()
      return () => h(FormDialog, { dialog: form, title: '添加' })
    },
  })
  const { state: add } = await openWith(() => useAnswer(AddDialog))
  const added = add()
  await settled()
  await press('确定')
  await saves.answer(7)
  expect(await added).toBe(7)

  const declined = add()
  await escape()
  expect(await declined).toBeUndefined()
})

test('an awaited dialog ends and opens again, also after a frame in it was taken away while open', async () => {
  const showsInner = ref(true)
  const inner = () => showsInner.value && h(PlainDialog, { title: '大图' })
  const Browser = defineComponent({ emits: ['answer'], render: () => h(PlainDialog, { title: '照片' }, inner) })
  const { state: browse } = await openWith(() => useAnswer(Browser))
  void browse()
  await settled()
  showsInner.value = false
  await escape()
  expect(dialog()).toBeUndefined()

  void browse()
  await settled()
  expect(dialog()?.textContent).toContain('照片')
})

test('a button takes no click while its action runs, and the next row not the second of a double click', async () => {
  const deletes = slowCalls<null>()
  const remove = () => runAction({ send: deletes.call })
  await openScreen({ render: () => ['甲', '乙'].map((name) => h('button', { onClick: remove }, name)) })
  await press('甲')
  await press('甲')
  expect(deletes.waiting).toHaveLength(1)
  await deletes.answer(null)

  const clickNext = (detail: number) => {
    const next = document.querySelector('button + button')!
    for (const kind of ['mousedown', 'click']) next.dispatchEvent(new MouseEvent(kind, { detail, bubbles: true }))
  }
  clickNext(2)
  expect(deletes.waiting).toHaveLength(0)
  clickNext(1)
  await press('甲')
  expect(deletes.waiting).toHaveLength(2)
})

test('a tab is made when it first appears, is kept, and hears of every appearance', async () => {
  const appearances: string[] = []
  const Tab = defineComponent({
    props: { name: { type: String, required: true } },
    setup(props) {
      const form = ref({ name: '' })
      whileShown(() => {
        appearances.push(props.name)
        return () => {}
      })
      return () => nameField(form.value)
    },
  })
  const tabs = ['规则', '记录', '设置'].map((name) => ({ name, label: name }))
  const slots = Object.fromEntries(tabs.map(({ name }) => [name, () => [h(Tab, { name })]]))
  await openScreen({ render: () => h(TabsPage, { tabs }, slots) })
  await type('名称', '摆台')
  await press('记录')
  await press('规则')
  expect([appearances, field('名称').value]).toEqual([['规则', '记录', '规则'], '摆台'])
})

test('polling waits for its answers, rests behind another screen and ends with its own', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const polls = slowCalls<null>()
  const { go, close } = await openWith(() => usePolling(polls.call, 1000))
  const pollsWithin = (time: number) => vi.advanceTimersByTime(time) && polls.waiting.length
  expect(pollsWithin(3000)).toBe(1)
  await polls.answer(null)
  expect(pollsWithin(1000)).toBe(1)
  await polls.answer(null)
  await go('/elsewhere')
  expect(pollsWithin(3000)).toBe(0)
  await go('/screen')
  await polls.answer(null)
  close()
  expect(pollsWithin(3000)).toBe(0)
})

test('what a record doesn’t tell isn’t sent as a blank form has it, unless the user changes it', async () => {
  const blank = () => ({ name: '', status: 1, ids: [] as number[], price: 0 })
  const sent: object[] = []
  const { form } = await openForm({
    blank,
    fromRow: (row) => filledForm(blank(), row),
    save: async (saved) => {
      sent.push({ ...saved })
      return sent.length === 3 ? { ok: false, why: 'failed', msg: '' } : { ok: true, data: null, msg: '' }
    },
  })
  await form.edit({ name: '相册', price: null } as Named)
  expect(form.form).toEqual({ name: '相册', status: 1, ids: [], price: 0 })
  await type('名称', '摆台')
  Object.assign(form.form, { price: 5 })
  await press('确定')
  expect(sent).toEqual([{ name: '摆台', price: 5 }])

  await form.edit({} as Named) // a store's settings, before anybody has saved any
  await press('确定')
  expect(sent[1]).toEqual(blank())

  await form.edit({ name: '相册' } as Named)
  for (const status of [0, 1]) {
    Object.assign(form.form, { status })
    await press('确定')
  }
  // the first may have been saved, though its answer got lost
  expect(sent.slice(2)).toEqual([0, 1].map((status) => ({ name: '相册', status })))
})
