import type { FormRules } from 'element-plus'
import { computed, nextTick, reactive, ref, shallowRef, type Ref } from 'vue'
import { toast } from '../feedback'
import { copyOf } from '../helpers/copyOf'
import { isAlike } from '../helpers/isAlike'
import { mergeChanges } from '../helpers/mergeChanges'
import { omit } from '../helpers/omit'
import { gone, notSent, type CallResult } from '../request'
import { mayCloseWork, useEdits, useUnsavedWork } from '../unsavedWork'
import { namesIn } from './fieldNames'
import { filledInto, withoutUntold } from './filledForm'
import type { List } from './listLoads'
import { rowAgain, type RowsAgain } from './rowsAgain'
import { sendChange, takeInChanges, tellIfGone, unanswered, type SharedRecord } from './takeInChanges'
import { hasAllFiles, isArriving } from './useArriving'
import { useFormControl } from './useFormControl'
import { refreshShown } from './useShown'
import { useSingleSave } from './useSingleSave'

type Save<Form, Row, Saved> = (form: Form, row: Row | undefined) => Promise<CallResult<Saved>>

interface FormDialogOptions<Form extends object, Row, Saved> extends Partial<
  Pick<SharedRecord<Form>, 'labels' | 'texts' | 'together' | 'sets' | 'idOf' | 'judges'>
> {
  blank: () => Form
  /** The form of an existing record; a copy of the row unless given. */
  fromRow?: (row: Row) => Form
  /** Fetches what the row doesn't hold; the dialog shows a mask meanwhile. */
  load?: (row: Row) => Promise<CallResult<Form>>
  /** Fetches the form of a record as it is now, where neither `load` nor the rows of `list` tell. Nothing: it is gone. */
  read?: (row: Row) => Promise<CallResult<Form | null | undefined>>
  /** Why the form can't be saved, shown as a warning before the rules are looked at. All files have arrived by then. */
  check?: (form: Form, row: Row | undefined) => string | undefined
  rules?: FormRules
  /** Told when a rule fails, beside the message at the field: for forms too long to be seen whole. */
  invalidText?: string
  save: Save<Form, Row, Saved>
  /** The service's own words unless given. */
  okText?: string | ((row: Row | undefined) => string | undefined)
  /** Shows what is added and edited here, and loads again after each save. */
  list?: Pick<List<object>, 'rows' | 'failed' | 'reload'>
  /** Runs after a save: give the answer of an awaited dialog, say. */
  saved?: (data: Saved) => unknown
}

/** `edit(true)` only loads what a new record begins with. */
const isNewRecord = (row: unknown) => row === undefined || row === true

/**
 * Adds from blank, edits from a copy. Saves once however often it is clicked and can't be closed meanwhile; on a refusal
 * the dialog stays open with everything that was typed. Show it with `<FormDialog :dialog="dialog">`.
 *
 * Before an edit is saved, its record is read again by `read`, `load` or from the rows of `list`: what colleagues have
 * changed since it was opened stays, and the user is asked where both have changed the same. The words for that are those
 * of the fields, by their `prop`; `labels`, `texts` and their like add to them as in `takeInChanges`.
 */
export function useFormDialog<Form extends object, Row = Form, Saved = unknown>(
  options: FormDialogOptions<Form, Row, Saved>,
) {
  const visible = ref(false)
  const loading = ref(false)
  const saving = ref(false)
  const row = shallowRef<Row>()
  const form = ref(options.blank()) as Ref<Form>
  const { control, hold } = useFormControl()
  const edits = useEdits(() => form.value)
  const isChanged = computed(() => visible.value && edits.isEdited.value)
  const work = useUnsavedWork(() => isChanged.value || isArriving(control.value))
  const adding = useSingleSave<Form, Saved>()

  /** What `list` held before an addition was sent: whatever id the service answers with, it is none of these. */
  let knownIds: unknown[] | undefined

  /** Counts openings and closings: an answer touches only the opening that asked for it. */
  let turn = 0
  function show(isOpen: boolean) {
    visible.value = isOpen
    adding.moveOn()
    knownIds = undefined
    loading.value = saving.value = false
    return ++turn
  }

  async function fill(next: Form) {
    form.value = next
    edits.begin()
    await nextTick()
    control.value?.clearValidate()
  }

  function add(preset: Partial<Form> = {}) {
    show(true)
    row.value = undefined
    const first = { ...options.blank(), ...preset }
    was = copyOf(first)
    return fill(first)
  }

  /** A record as it was when the user began, and what an edit of it without an answer wanted. */
  let was: Form | undefined
  let sent: Form | undefined
  /** What the form shows of an existing record though the service has told nothing of it. */
  let untold: Record<string, unknown> = {}
  const formOf = (existing: Row) => options.fromRow?.(existing) ?? copyOf(existing as unknown as Form)
  const { idOf: idIn = ({ id }: Record<string, unknown>) => id } = options
  const recordId = (existing: Row) =>
    idIn(existing as Record<string, unknown>) ?? idIn(formOf(existing) as Record<string, unknown>) ?? undefined
  function begin(stored: Form) {
    was = copyOf(stored)
    untold = filledInto(stored)
    sent = undefined
    return fill(copyOf(stored)) // a list within it is the row's own: what is given up must not stay there
  }

  /** Takes over fields that were read while the dialog stands open: no change of the user's. What was typed meanwhile stays. */
  function renew(fields: Partial<Form>) {
    const now = { ...was!, ...copyOf(fields) }
    Object.assign(form.value, mergeChanges(was!, form.value, now, options).merged)
    was = copyOf(now)
    edits.take(fields)
  }

  async function edit(existing: Row) {
    const own = show(true)
    row.value = existing
    if (!options.load) return begin(formOf(existing))
    loading.value = true
    const [result] = await Promise.all([options.load(existing), fill(options.blank())])
    if (own !== turn) return
    if (!result.ok || !result.data) {
      tellIfGone(result.ok ? gone : result)
      return void show(false)
    }
    loading.value = false
    await begin(result.data)
  }

  async function readAgain(edited: Row): Promise<CallResult<Form | null | undefined>> {
    const { list, read = options.load } = options
    if (read) return read(edited)
    const id = recordId(edited)
    if (!list || id === undefined) return { ok: true, data: was, msg: '' } // nobody can tell
    const own = sent && { sent }
    const now = await rowAgain(list as unknown as RowsAgain<Row>, (one) => recordId(one) === id, own)
    if (!now) return notSent
    return { ok: true, data: now === own ? sent : formOf(now as Row), msg: '' }
  }

  /** Brings into the form what colleagues have changed. False when it isn't to be saved now. */
  async function catchUp(edited: Row) {
    const names = namesIn(control.value)
    const mine = copyOf(form.value)
    const taken = await takeInChanges({
      ...options,
      ...names,
      labels: { ...names.labels, ...options.labels },
      was: was!,
      sent,
      mine,
      read: () => readAgain(edited),
    })
    if (!taken) return false
    was = copyOf(taken.was)
    Object.assign(form.value, taken.mine)
    if (taken.isHeld) return false
    if (isAlike(taken.mine, mine)) return true
    await nextTick() // the fields of what has come in have rules, too
    return isValid()
  }

  async function change(edited: Row, save: Save<Form, Row, Saved>) {
    const own = turn
    if (!(await catchUp(edited)) || own !== turn) return notSent
    const wanted = copyOf(form.value)
    const known = withoutUntold(form.value, untold)
    untold = omit(untold, ...(Object.keys(known) as never[])) // what was sent once may be stored by now
    const result = await sendChange(save(known, edited))
    sent = unanswered(result, wanted)
    if (sent) refreshShown()
    return result
  }

  async function isValid() {
    const obstacle = options.check?.(form.value, row.value)
    if (obstacle) toast.warning(obstacle)
    if (obstacle) return false
    const keepsRules = !control.value || (await control.value.validate().catch(() => false))
    if (!keepsRules && options.invalidText) toast.error(options.invalidText)
    return keepsRules
  }

  /** An addition without an answer has arrived, and its form has changed since: it edits that record now. */
  async function goOnWith({ data, wanted }: { data: Saved; wanted: Form }) {
    const id = typeof data === 'object' && data ? idIn(data as Record<string, unknown>) : data
    if (!id || !options.list || knownIds?.includes(id)) return undefined
    await options.list.reload()
    const added = (options.list.rows as Row[]).find((one) => recordId(one) === id)
    if (!added) return undefined
    row.value = added
    was = wanted
    untold = {}
    return change(added, options.save)
  }

  /**
   * For a further button that saves in another way: as a draft, say. True when the form was saved. `goOn` shows what comes
   * next in place of closing the dialog.
   */
  async function submitWith(save: Save<Form, Row, Saved>, goOn?: () => unknown) {
    if (!visible.value || saving.value || loading.value) return false
    const [own, edited] = [turn, row.value]
    const send = () => save(form.value, edited)
    let result: CallResult<Saved> | undefined
    if (isNewRecord(edited)) knownIds ??= (options.list?.rows as Row[] | undefined)?.map(recordId)
    saving.value = true
    try {
      if ((await hasAllFiles(() => control.value)) && own === turn && (await isValid()) && own === turn) {
        result = await (isNewRecord(edited)
          ? adding.save(copyOf(form.value), send, { follow: goOnWith, hasSteps: true })
          : change(edited!, save))
      }
    } finally {
      if (own === turn) saving.value = false
    }
    if (!result?.ok) return false
    if (own === turn) void (goOn ?? (() => show(false)))()
    const { okText } = options
    const words = (typeof okText === 'function' ? okText(edited) : okText) ?? (result.msg || '保存成功')
    toast.success(words)
    await Promise.all([options.saved?.(result.data), options.list?.reload()])
    return true
  }

  /** A save has gone out; one that waits for files can still be given up. */
  const isHeld = computed(() => saving.value && !isArriving(control.value))
  /** For a way out of its own; the frame of a `<FormDialog>` asks by itself. */
  async function close() {
    if (isHeld.value) return
    const own = turn
    if ((await mayCloseWork(work)) && own === turn) show(false)
  }

  return reactive({
    visible,
    loading,
    saving,
    isHeld,
    row,
    form,
    control,
    hold,
    rules: options.rules,
    isNew: computed(() => row.value === undefined),
    isChanged,
    work,
    add,
    edit,
    renew,
    submit: () => submitWith(options.save),
    submitWith,
    /** Adds one after the other: the next form is there as soon as the last is saved, with what `kept` takes over from it. */
    submitAndAdd: (kept: (saved: Form) => Partial<Form> = () => ({})) =>
      submitWith(options.save, () => add(kept(form.value))),
    close,
    /** Closes it whatever was typed. */
    drop: () => void show(false),
  })
}

export type FormDialogState = Pick<
  ReturnType<typeof useFormDialog>,
  | 'visible'
  | 'loading'
  | 'saving'
  | 'isHeld'
  | 'form'
  | 'control'
  | 'hold'
  | 'rules'
  | 'work'
  | 'submit'
  | 'close'
  | 'drop'
>
