import { useFormDialog, type List } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { mapData, notSent, type CallResult } from '@/core/request'
import type { FirstForm, GroupForm, Showcase } from '../counterAndSite'
import type { Entry, Trail } from '../pageContents'
import type { ShowcaseModule } from '../showcase.api'
import { changesOf, readModule, readPresent, type Changes } from './saving'

/** What a list shows, as the records among which `useFormDialog` looks for what it has added. */
export const recordsOf = <Row extends object>(list: List<Row>, recordOf: (row: Row) => object | undefined) => ({
  get rows() {
    return list.rows.flatMap((row) => recordOf(row) ?? [])
  },
  get failed() {
    return list.failed
  },
  get loading() {
    return list.loading
  },
  reload: () => list.reload(),
  refresh: () => list.refresh(),
})
export const withId = (module: ShowcaseModule) => ({ ...module, id: module.moduleId })

/** A name that was never placed stays so: the layout decides. */
const places: PropertyKey[] = ['moduleNameHorizontalSetting', 'moduleNameVerticalSetting']

/** The fields that a form has, as a module has them. */
function formOf<Form extends object>(blank: Form, row: ShowcaseModule): Form {
  for (const field of Object.keys(blank) as (keyof Form & keyof ShowcaseModule)[]) {
    Object.assign(blank, { [field]: row[field] ?? (places.includes(field) ? null : blank[field]) })
  }
  return blank
}

interface Options {
  /** What the open page shows. */
  entries: List<Entry>
  /** The opened modules: a group is added below the last. */
  opened: () => Trail
  /** The first level. */
  modules: () => readonly ShowcaseModule[]
  edit: (module: ShowcaseModule, changes: Changes) => Promise<CallResult<unknown>>
  refreshMenu: () => Promise<unknown>
}

/** The forms of first-level modules, and of the groups below them. */
export function useModuleForms(showcase: Showcase, { entries, opened, modules, edit, refreshMenu }: Options) {
  const first = useFormDialog<FirstForm, ShowcaseModule>({
    blank: showcase.first.blank,
    fromRow: (row) => formOf(showcase.first.blank(), row),
    read: async (row) => mapData(await readModule(showcase, row), (now) => formOf(showcase.first.blank(), now ?? row)),
    check: (form, row) =>
      showcase.first.check?.(
        form,
        row!,
        modules().filter(({ moduleId }) => moduleId !== row!.moduleId),
      ),
    rules: showcase.first.rules,
    save: (form, row) => edit(row!, changesOf(row!, form)),
    okText: '修改成功',
  })
  const { submit } = first
  first.submit = async () => {
    await refreshMenu() // how many are shown by now
    return submit()
  }

  /** A group that a colleague has deleted while it was being edited. */
  let goneId: number | undefined
  async function readGroup(row: ShowcaseModule) {
    const now = await readModule(showcase, row)
    if (now.ok) goneId = now.data ? undefined : row.moduleId
    return mapData(now, (found) => formOf(showcase.blankGroup(), found ?? row))
  }
  const mayAddAgain = () => ask('该分类已被删除，是否把填写的内容作为新分类添加？')

  const group = useFormDialog<GroupForm, ShowcaseModule>({
    blank: showcase.blankGroup,
    fromRow: (row) => formOf(showcase.blankGroup(), row),
    read: readGroup,
    check({ coverUrl, moduleName }, row) {
      const title = moduleName.trim()
      if (!coverUrl) return '请选择封面图！'
      if (!title) return '请输入分类标题！'
      // a title from earlier passes until it is changed
      const isTooLong = title.length > showcase.longestTitle && title !== row?.moduleName
      return isTooLong ? `案例标题限制${showcase.longestTitle}位` : undefined
    },
    async save(form, row) {
      if (row && row.moduleId !== goneId) return edit(row, changesOf(row, form))
      if (row && !(await mayAddAgain())) return notSent
      const above = opened().find(({ moduleId }) => moduleId === row?.parentId) ?? opened().at(-1)!
      const parent = await readPresent(showcase, above)
      if (!parent.ok) return parent
      return showcase.addBelow({ ...form, parentId: above.moduleId, level: Number(above.level) + 1 })
    },
    okText: (row) => (row ? '修改成功' : '添加成功'),
    list: recordsOf(entries, ({ module }) => module && withId(module)),
    saved: refreshMenu, // how deep a module goes may only be told by what stands below it
  })

  return { first, group }
}
