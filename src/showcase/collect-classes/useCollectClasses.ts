import { useContent } from '@/common/content'
import { signedInUser } from '@/common/session'
import { runAction, useList } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import type { Switch } from '../showcase.api'
import {
  deleteCollectClass,
  loadCollectClasses,
  saveCollectClass,
  sortCollectClasses,
  type CollectClass,
  type CollectClassForm,
  type CollectClassQuery,
} from './collectClasses.api'

const everything = (): CollectClassQuery => ({ classifyName: '', status: '' })

/** What customers collect cases under, in the order in which they are offered. */
export function useCollectClasses() {
  const { storeId } = signedInUser()
  const load = (query: CollectClassQuery) => loadCollectClasses(storeId, query)
  const list = useList(load, { defaults: everything })

  /** Past the neighbour in sight; the others may be filtered away. */
  async function move(row: CollectClass, by: 1 | -1) {
    const neighbour = list.rows[list.rows.indexOf(row) + by]!
    await runAction({
      async send() {
        const all = await load(everything())
        if (!all.ok) return all as CallResult<unknown>
        const ids = (all.data ?? []).flatMap(({ id }) => (id === row.id ? [] : id))
        const place = ids.indexOf(neighbour.id)
        return sortCollectClasses(ids.toSpliced(by > 0 ? place + 1 : place, 0, row.id))
      },
      after: list.reload,
    })
  }

  async function remove({ id }: CollectClass) {
    if (!(await ask('确认删除该分类吗 ?', { confirm: '删除' }))) return
    await runAction({ send: () => deleteCollectClass(id), okText: '删除成功！', after: list.reload })
  }

  const classes = useContent<CollectClass, CollectClassForm>({
    what: '收藏分类',
    list,
    form: {
      blank: () => ({ id: null, classifyName: '', status: 1 }),
      check: ({ classifyName }) => (classifyName.trim() ? undefined : '分类名称不能为空！'),
      save: saveCollectClass,
      okText: undefined,
      labels: { classifyName: '分类名称', status: '状态' },
    },
    actions: [
      { text: '上移', disabled: (row) => row === list.rows[0], run: (row) => move(row, -1) },
      { text: '下移', disabled: (row) => row === list.rows.at(-1), run: (row) => move(row, 1) },
    ],
  })
  classes.rowActions.push({ text: '删除', isDanger: true, run: remove })

  /** The name goes out too: the one that it has now. */
  async function turn({ id }: CollectClass, status: Switch) {
    const all = await load(everything())
    if (!all.ok) return all
    const now = all.data?.find((one) => one.id === id)
    if (!now) {
      toast.error('该分类已被删除')
      return { ok: false, why: 'refused', msg: '' } as const
    }
    const result = await saveCollectClass({ ...now, status })
    if (result.ok) toast.success(result.msg || '修改成功')
    return result
  }

  return { list, classes, turn }
}
