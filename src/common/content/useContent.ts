import { computed, reactive } from 'vue'
import { runAction, useFormDialog, type List } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'
import { can } from '@/core/session'

type FormOptions<Row, Form extends object> = Parameters<typeof useFormDialog<Form, Row>>[0]

interface ContentOptions<Row extends object, Form extends object, L extends List<Row>> {
  /** What is kept here: 视频. It names the buttons and the dialog. */
  what: string
  /** From `usePagedList` or `useList`. */
  list: L
  /** How it is added and edited: the options of `useFormDialog`. */
  form: Omit<FormOptions<Row, Form>, 'list'>
  /** What else is done with a row; it stands before 编辑 and 删除. */
  actions?: RowAction<Row>[]
  mayEdit?: (row: Row) => boolean
  remove?: {
    /** Left out where the request layer asks. */
    ask?: string
    send: (row: Row) => Promise<CallResult<unknown>>
    shown?: (row: Row) => boolean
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
  list,
  form,
  actions = [],
  mayEdit = () => true,
  remove,
}: ContentOptions<Row, Form, L>) {
  const dialog = useFormDialog<Form, Row>({ okText: '操作成功', ...form, list })

  const edit: RowAction<Row> = { text: '编辑', shown: mayEdit, run: (row) => dialog.edit(row) }
  const removal: RowAction<Row> | undefined = remove && {
    text: '删除',
    isDanger: true,
    shown: remove.shown,
    run: (row) =>
      runAction({ ask: remove.ask, declinedText: '已取消删除', send: () => remove.send(row), after: list.reload }),
  }
  const rowActions = [...actions, edit, ...(removal ? [removal] : [])].filter(({ right }) => !right || can(right))

  return reactive({
    what,
    list,
    dialog,
    title: computed(() => `${dialog.isNew ? '添加' : '编辑'}${what}`),
    rowActions,
  })
}
