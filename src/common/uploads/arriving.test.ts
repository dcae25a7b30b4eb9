import { ElForm, ElFormItem } from 'element-plus'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref, type VNodeChild } from 'vue'
import { FormDialog, hasAllFiles, PlainDialog, useFormControl, useFormDialog } from '@/core/blocks'
import { hasUnsavedWork } from '@/core/unsavedWork'
import { chooseFiles, dialog, formErrors, press, pressInBox, settled, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { BookingField } from '../slots'
import { StaffField } from '../staff'
import PictureField from './PictureField.vue'
import type { Upload } from './upload'

const picture = new File(['bytes'], '合影.jpg', { type: 'image/jpeg' })
const stored = { ok: true, data: { url: '/stored.jpg' }, msg: '' } as const
const failed = { ok: false, why: 'failed', msg: '' } as const
const declined = { ok: false, why: 'declined', msg: '' } as const

/** Uploads end when the test says so. */
function slowUpload() {
  const underWay: ((result: Awaited<ReturnType<Upload>>) => void)[] = []
  const upload: Upload = () => new Promise((end) => underWay.push(end))
  async function end(result: Awaited<ReturnType<Upload>>) {
    await vi.waitFor(() => expect(underWay).toHaveLength(1))
    underWay.pop()!(result)
    await settled()
  }
  return { upload, end }
}

const show = (view: () => VNodeChild) => openScreen(defineComponent(() => view))
const pictureItem = (form: { url: string }, upload: Upload, label = '封面') =>
  h(ElFormItem, { label, prop: 'url' }, () =>
    h(PictureField, {
      upload,
      modelValue: form.url,
      'onUpdate:modelValue': (url: unknown) => (form.url = url as string),
    }),
  )
const saveButton = () => dialog()!.querySelector('.el-dialog__footer .el-button--primary')!

/** A form whose rule and `check` both want the picture; it is saved while that is on its way. */
async function savedMeanwhile() {
  const { upload, end } = slowUpload()
  const done = { ok: true, data: 1, msg: '' } as const
  const save = vi.fn<(form: { url: string }) => Promise<typeof done>>(() => Promise.resolve(done))
  const form = useFormDialog({
    blank: () => ({ url: '' }),
    check: ({ url }) => (url ? undefined : '请上传封面'),
    rules: { url: { required: true, message: '请上传封面' } },
    save: (now: { url: string }) => save({ ...now }),
  })
  await show(() => h(FormDialog, { dialog: form, title: '案例' }, () => pictureItem(form.form, upload)))
  await form.add()
  await settled()
  await chooseFiles('封面', picture)
  await press('确定')
  return { form, save, end }
}

test('a form that is only shown takes no picture, day, time or person', async () => {
  const { upload } = slowUpload()
  const booking = { day: '2027-01-08', start: '10:00', end: '11:00', dayId: 1 }
  const contents = () => [
    pictureItem({ url: '' }, upload),
    h(BookingField, { modelValue: booking, kind: 'selection' }),
    h(StaffField, { modelValue: [{ clerkId: 2, name: '李晓', storeId: 1 }] }),
  ]
  await show(() => h(ElForm, { disabled: true }, contents))
  expect(
    [...document.querySelectorAll('button, input:not([hidden])')].filter((one) => !one.matches('[disabled]')),
  ).toEqual([])
})

test('a form saved while its picture is on its way waits, and is saved once with it', async () => {
  const { form, save, end } = await savedMeanwhile()
  expect(saveButton().classList).toContain('is-loading')
  expect(saveButton().closest('.el-dialog')!.querySelector('form')!.closest('[inert]')).toBeNull()
  dialog()!.querySelector('form')!.requestSubmit() // as Enter does
  await settled()
  expect([save.mock.calls, toasts(), formErrors()]).toEqual([[], [], []])
  await end(stored)
  expect(save.mock.calls).toEqual([[{ url: '/stored.jpg' }]])
  expect(form.visible).toBe(false)
})

test.each([
  ['failed', failed],
  ['was declined', declined],
])('nothing is saved when the upload %s', async (_, outcome) => {
  const { form, save, end } = await savedMeanwhile()
  await end(outcome)
  expect([save.mock.calls, form.visible, form.saving]).toEqual([[], true, false])
  expect(dialog()!.textContent.includes('请重试或删除后再保存：合影.jpg')).toBe(outcome === failed)
})

test('whoever closes the form meanwhile, or takes another record, saves nothing', async () => {
  for (const isThereBefore of [false, true]) {
    const closed = await savedMeanwhile()
    await press('取消')
    if (isThereBefore) await closed.end(stored) // while the question stands
    await pressInBox('确定')
    if (!isThereBefore) await closed.end(stored)
    expect([closed.form.visible, closed.save.mock.calls, hasUnsavedWork()]).toEqual([false, [], false])
  }

  const left = await savedMeanwhile()
  await left.form.edit({ url: '/other.jpg' })
  await left.end(stored)
  expect([left.form.form, left.form.saving, left.save.mock.calls]).toEqual([{ url: '/other.jpg' }, false, []])
})

test.each([
  ['stays', 1],
  ['is closed', 0],
  ['goes with its screen', 0],
])('a dialog that %s while its files are on their way confirms %i times', async (fate, times) => {
  const { upload, end } = slowUpload()
  const form = ref({ url: '' })
  const isThere = ref(true)
  const confirm = vi.fn(() => form.value.url)
  await show(() =>
    isThere.value ? h(PlainDialog, { title: '备注', confirm }, () => pictureItem(form.value, upload)) : '',
  )
  await chooseFiles('封面', picture)
  await press('确定')
  expect(confirm).not.toHaveBeenCalled()
  if (fate === 'is closed') {
    await press('取消')
    await pressInBox('确定')
  }
  if (fate === 'goes with its screen') isThere.value = false
  await end(stored)
  expect(confirm.mock.results).toEqual(Array(times).fill({ type: 'return', value: '/stored.jpg' }))
})

test('a file that is chosen while another one is waited for is waited for, too', async () => {
  const [cover, poster] = [slowUpload(), slowUpload()]
  const forms = ref([{ url: '' }, { url: '' }])
  const confirm = vi.fn(() => forms.value.map(({ url }) => url))
  const [first, second] = forms.value as [{ url: string }, { url: string }]
  const fields = () => [pictureItem(first, cover.upload), pictureItem(second, poster.upload, '海报')]
  await show(() => h(PlainDialog, { title: '备注', confirm }, fields))
  await chooseFiles('海报', picture)
  await press('确定')
  await chooseFiles('封面', picture)
  await poster.end(stored)
  expect(confirm).not.toHaveBeenCalled()
  await cover.end(stored)
  expect(confirm.mock.results).toEqual([{ type: 'return', value: ['/stored.jpg', '/stored.jpg'] }])
})

test('a page that is left has not all its files', async () => {
  const { upload, end } = slowUpload()
  const { control, hold } = useFormControl()
  const form = ref({ url: '' })
  const isThere = ref(true)
  await show(() =>
    isThere.value ? h(ElForm, { ref: hold, model: form.value }, () => pictureItem(form.value, upload)) : '',
  )
  await chooseFiles('封面', picture)
  const asked = hasAllFiles(() => control.value)
  isThere.value = false
  await expect(asked).resolves.toBe(false)
  await end(stored)
})
