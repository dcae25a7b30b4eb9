import { computed, reactive, ref } from 'vue'
import { runAction } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { addCategory, deleteCategory, renameCategory, type HelpCategory } from './helpCentre.api'

const deepest = 3

export type Mode = 'add' | 'rename' | 'addAtTop'

interface Step {
  emptyText: string
  okText: string
  send: (chosen: HelpCategory | undefined, name: string) => ReturnType<typeof addCategory>
}
const steps: Record<Mode, Step> = {
  addAtTop: { emptyText: '一级目录不能为空', okText: '添加成功', send: (_, name) => addCategory('', name) },
  add: { emptyText: '子目录不能为空', okText: '添加成功', send: (chosen, name) => addCategory(chosen!.id, name) },
  rename: {
    emptyText: '目标目录不能为空',
    okText: '修改成功',
    send: (chosen, name) => renameCategory(chosen!.id, name),
  },
}

/** Adds, renames and deletes categories; `changed` is told after each. */
export function useCategoryEditor(changed: () => unknown) {
  const mode = ref<Mode>('add')
  const chosen = ref<{ category: HelpCategory; level: number }>()
  const name = ref('')

  /** There is no fourth level. */
  const canType = computed(
    () =>
      mode.value === 'addAtTop' || Boolean(chosen.value && (mode.value === 'rename' || chosen.value.level < deepest)),
  )

  async function save() {
    const { emptyText, okText, send } = steps[mode.value]
    if (!name.value) return void toast.error(emptyText)
    if (!canType.value) return
    const isDone = await runAction({ send: () => send(chosen.value?.category, name.value), okText, after: changed })
    if (!isDone) return
    if (mode.value === 'rename' && chosen.value) chosen.value.category.categoryName = name.value
    name.value = ''
  }

  async function remove() {
    const { category } = chosen.value!
    const isGone = await runAction({
      ask: `“${category.categoryName}”下的所有分类和帮助内容会一起删除，确定要删除吗？`,
      send: () => deleteCategory(category.id),
      okText: '删除成功',
      after: changed,
    })
    if (isGone) chosen.value = undefined
  }

  return reactive({
    mode,
    chosen,
    name,
    canType,
    choose(category: HelpCategory, level: number) {
      chosen.value = { category: { ...category }, level }
      name.value = ''
    },
    save,
    remove,
  })
}
