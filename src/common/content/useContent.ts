import { computed, reactive, toRefs } from 'vue'
import { runDelete, useFormDialog, type List, type Loss } from '@/core/blocks'
import { ruledBy, type RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'
import { isDenied } from '@/core/session'

type FormOptions<Row, Form extends object> = Parameters<typeof useFormDialog<Form, Row>>[0]

interface ContentOptions<Row extends object, Form extends object, L extends List<Row>> {
  /** What is kept here: 视频. It names the buttons and the dialog. */
  what: string
  /** Where the dialog is called otherwise. */
  titles?: { add: string; edit: string }
  /** From `usePagedList` or `useList`. */
  list: L
  /** How it is added and edited. */
  form: Omit<FormOptions<Row, Form>, 'list'>
  /** The menu's name for the page, where permission rules may take its buttons away: `save` to add and edit, `delete`. */
  page?: string
  /** What else is done with a row; it stands before 编辑 and 删除. */
  actions?: RowAction<Row>[]
  /** Which rows this user may edit: all unless given. */
  mayEdit?: boolean | ((row: Row) => boolean)
  /** Whoever may not edit a row may look at it. */
  mayView?: boolean
  remove?: {
    /** As in `runDelete`. */
    ask?: string
    atOnce?: boolean
    askTitle?: string
    rule?: (row: Row) => Loss
    loss?: (row: Row) => Loss
    send: (row: Row) => Promise<CallResult<unknown>>
    /** Told when it is gone; true stands for the service's own words. */
    okText?: string | true
    shown?: (row: Row) => boolean
  }
  /** Shows what was changed; unless given, the list loads again as it is. */
  after?: () => Promise<void>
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
  page,
  actions = [],
  mayEdit = true,
  mayView = false,
  remove,
  after = list.reload,
}: ContentOptions<Row, Form, L>) {
  const dialog = useFormDialog<Form, Row>({
    okText: '操作成功',
    ...form,
    list: reactive({ ...toRefs(list as List<Row>), reload: after }),
  })

  const isEditable = (row: Row) => (typeof mayEdit === 'function' ? mayEdit(row) : mayEdit)
  /** What the dialog shows can't be changed by this user. */
  const isReadonly = computed(() => dialog.row !== undefined && !isEditable(dialog.row as Row))

  const edit: RowAction<Row> = {
    text: (row) => (isEditable(row) ? '编辑' : '查看'),
    ...(page && ruledBy(page, 'save')),
    shown: (row) => isEditable(row) || mayView,
    run: (row) => dialog.edit(row),
  }
  const removal: RowAction<Row> | undefined = remove && {
    text: '删除',
    ...(page && ruledBy(page, 'delete')),
    isDanger: true,
    shown: remove.shown,
    run: (row) =>
      runDelete({
        ...remove,
        rule: remove.rule && (() => remove.rule!(row)),
        loss: remove.loss && (() => remove.loss!(row)),
        send: () => remove.send(row),
        after,
      }),
  }
  const title = computed(() => {
    if (dialog.isNew) return titles.add
    return isReadonly.value ? `查看${what}` : titles.edit
  })
  const rowActions = [...actions, ...(mayEdit || mayView ? [edit] : []), ...(removal ? [removal] : [])]

  return reactive({
    what,
    list,
    dialog,
    title,
    isReadonly,
    mayAdd: !page || !isDenied(`${page}_save`),
    isRuled: Boolean(page),
    rowActions,
  })
}
