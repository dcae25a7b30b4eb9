import type { FormInstance, FormRules } from 'element-plus'
import { computed, nextTick, reactive, ref, shallowRef, toRaw, type Ref } from 'vue'
import { ask, toast } from '../feedback'
import type { CallResult } from '../request'
import { useLatest } from './useLatest'

interface FormDialogOptions<Form extends object, Row> {
  blank: () => Form
  /** The form of an existing record; a copy of the row unless given. */
  fromRow?: (row: Row) => Form
  /** Fetches what the row doesn't hold; the dialog shows a mask meanwhile. */
  load?: (row: Row) => Promise<CallResult<Form>>
  rules?: FormRules
  save: (form: Form, row: Row | undefined) => Promise<CallResult<unknown>>
  /** The service's own words unless given. */
  okText?: string
  /** Runs after a save: reload the list. */
  saved?: () => unknown
  /** Asked when the user closes the dialog with changes in it. */
  closeAsk?: string
}

const copy = <T>(value: T): T => structuredClone(toRaw(value))

/**
 * Adds from blank, edits from a copy. Saves once however often it is clicked; on a refusal the dialog stays open with
 * everything that was typed. Show it with `<FormDialog :dialog="dialog">`.
 */
export function useFormDialog<Form extends object, Row = Form>(options: FormDialogOptions<Form, Row>) {
  const visible = ref(false)
  const loading = ref(false)
  const saving = ref(false)
  const row = shallowRef<Row>()
  const form = ref(options.blank()) as Ref<Form>
  const control = ref<FormInstance>()
  const latest = useLatest()
  let opened = ''

  async function open(next: Form) {
    form.value = next
    opened = JSON.stringify(next)
    visible.value = true
    await nextTick()
    control.value?.clearValidate()
  }

  function add(preset: Partial<Form> = {}) {
    row.value = undefined
    return open({ ...options.blank(), ...preset })
  }

  async function edit(existing: Row) {
    row.value = existing
    if (!options.load) return open(options.fromRow?.(existing) ?? copy(existing as unknown as Form))
    await open(options.blank())
    loading.value = true
    const result = await latest(options.load(existing))
    if (!result) return
    loading.value = false
    if (result.ok) await open(result.data)
    else visible.value = false
  }

  async function submit() {
    if (saving.value || loading.value) return
    saving.value = true
    const isValid = !control.value || (await control.value.validate().catch(() => false))
    const result = isValid ? await options.save(form.value, row.value) : undefined
    saving.value = false
    if (!result?.ok) return
    visible.value = false
    toast.success(options.okText ?? (result.msg || '保存成功'))
    await options.saved?.()
  }

  async function close() {
    const isChanged = JSON.stringify(form.value) !== opened
    if (options.closeAsk && isChanged && !(await ask(options.closeAsk))) return
    visible.value = false
  }

  const isNew = computed(() => row.value === undefined)
  return reactive({
    visible,
    loading,
    saving,
    row,
    form,
    control,
    rules: options.rules,
    isNew,
    add,
    edit,
    submit,
    close,
  })
}

export type FormDialogState = Pick<
  ReturnType<typeof useFormDialog>,
  'visible' | 'loading' | 'saving' | 'form' | 'control' | 'rules' | 'submit' | 'close'
>
