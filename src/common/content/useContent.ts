import { computed, reactive, toRefs } from 'vue'
import { runDelete, takeInChanges, useFormDialog, type List } from '@/core/blocks'
import type { SharedRecord } from '@/core/blocks/takeInChanges'
import type { RowAction } from '@/core/grid'
import { copyOf } from '@/core/helpers/copyOf'
import { notSent, type CallResult } from '@/core/request'
import { can } from '@/core/session'

type FormOptions<Row, Form extends object> = Parameters<typeof useFormDialog<Form, Row>>[0]

interface ContentOptions<Row extends object, Form extends object, L extends List<Row>> {
  /** What is kept here: 视频. It names the buttons and the dialog. */
  what: string
  /** Where the dialog is called otherwise. */
  titles?: { add: string; edit: string }
  /** From `usePagedList` or `useList`. */
  list: L
  /**
   * How it is added and edited: the options of `useFormDialog`. What colleagues change meanwhile stays; `labels` tell of
   * it, `texts` say what codes mean, and `idOf` knows the entries of lists, as in `takeInChanges`.
   */
  form: Omit<FormOptions<Row, Form>, 'list'> & Partial<Pick<SharedRecord<Form>, 'labels' | 'texts' | 'idOf'>>
  /** The flags for adding and editing, and for deleting, where not everybody who sees the list holds them. */
  rights?: { save: string; remove: string }
  /** What else is done with a row; it stands before 编辑 and 删除. */
  actions?: RowAction<Row>[]
  mayEdit?: (row: Row) => boolean
  /** Whoever may not edit a row may look at it. */
  mayView?: () => boolean
  remove?: {
    /** As in `runDelete`. */
    ask?: string | false
    askTitle?: string
    send: (row: Row) => Promise<CallResult<unknown>>
    /** Told when it is gone; true stands for the service's own words. */
    okText?: string | true
    shown?: (row: Row) => boolean
  }
  /** Shows what was changed; unless given, the list loads again as it is. */
  after?: () => Promise<void>
}

const idOf = (row: object) => ('id' in row ? row.id : undefined)
/** Edits that take back nothing of a colleague's, who may have saved the same record since it was opened. */
function sharedEdits<Row extends object, Form extends object>(
  list: List<Row>,
  {
    load,
    fromRow = (row) => copyOf(row as unknown as Form),
    save,
    labels = {},
    texts,
    idOf: idIn,
  }: ContentOptions<Row, Form, List<Row>>['form'],
) {
  /** The records as they were when they were opened. */
  const opened = new WeakMap<Row, Form>()
  function note(row: Row, form: Form) {
    opened.set(row, copyOf(form))
    return form
  }

  async function read(row: Row): Promise<CallResult<Form>> {
    if (load) return load(row)
    await list.refresh()
    if (list.failed) return notSent
    const now = list.rows.find((one) => idOf(one) === idOf(row)) ?? row // on another page by now
    return { ok: true, data: fromRow(now), msg: '' }
  }

  return {
    fromRow: (row: Row) => note(row, fromRow(row)),
    load:
      load &&
      (async (row: Row) => {
        const result = await load(row)
        if (result.ok) note(row, result.data)
        return result
      }),
    async save(form: Form, row: Row | undefined) {
      const was = row && opened.get(row)
      if (!was) return save(form, row)
      const taken = await takeInChanges({ was, mine: copyOf(form), read: () => read(row), labels, texts, idOf: idIn })
      if (!taken) return notSent
      note(row, taken.was)
      return save(Object.assign(form, taken.mine), row)
    },
  }
}

/**
 * A list of content with its editor: loads, adds, edits and deletes. `<ContentList>` shows it; a tree shows itself and
 * takes the rest from here.
 *
 *     const videos = useContent({
 *       what: '视频',
 *       list: usePagedList({ load: loadVideos, defaults: blankSearch }),
 *       form: { blank, load: ({ id }) => loadVideo(id), rules, save: saveVideo },
 *       remove: { ask: '此操作将删除该视频信息, 是否继续?', send: ({ id }) => deleteVideo(id) },
 *     })
 */
export function useContent<Row extends object, Form extends object, L extends List<Row> = List<Row>>({
  what,
  titles = { add: `添加${what}`, edit: `编辑${what}` },
  list,
  form,
  rights,
  actions = [],
  mayEdit = () => true,
  mayView = () => false,
  remove,
  after = list.reload,
}: ContentOptions<Row, Form, L>) {
  const dialog = useFormDialog<Form, Row>({
    okText: '操作成功',
    ...form,
    ...sharedEdits(list, form),
    list: reactive({ ...toRefs(list as List<Row>), reload: after }),
  })

  /** What the dialog shows can't be changed by this user. */
  const isReadonly = computed(() => dialog.row !== undefined && !mayEdit(dialog.row as Row))

  const edit: RowAction<Row> = {
    text: (row) => (mayEdit(row) ? '编辑' : '查看'),
    right: rights?.save,
    shown: (row) => mayEdit(row) || mayView(),
    run: (row) => dialog.edit(row),
  }
  const removal: RowAction<Row> | undefined = remove && {
    text: '删除',
    right: rights?.remove,
    isDanger: true,
    shown: remove.shown,
    run: (row) => runDelete({ ...remove, send: () => remove.send(row), after }),
  }
  const rowActions = [...actions, edit, ...(removal ? [removal] : [])]

  return reactive({
    what,
    list,
    dialog,
    title: computed(() => (dialog.isNew ? titles.add : isReadonly.value ? `查看${what}` : titles.edit)),
    isReadonly,
    mayAdd: !rights || can(rights.save),
    rowActions,
  })
}
