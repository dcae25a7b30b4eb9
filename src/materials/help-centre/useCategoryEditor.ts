import { computed, reactive, ref } from 'vue'
import { runAction, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { addCategory, deleteCategory, renameCategory, type HelpCategory } from './helpCentre.api'

const deepest = 3

export type Mode = 'add' | 'rename' | 'addAtTop'

const texts: Record<Mode, { empty: string; done: string }> = {
  addAtTop: { empty: '一级目录不能为空', done: '添加成功' },
  add: { empty: '子目录不能为空', done: '添加成功' },
  rename: { empty: '目标目录不能为空', done: '修改成功' },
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

  const adding = useSingleSave<{ parentId: number | ''; name: string }>()
  function send() {
    const id = chosen.value?.category.id ?? ''
    if (mode.value === 'rename') return renameCategory(idFrom(id), name.value)
    const added = { parentId: mode.value === 'add' ? id : '', name: name.value } as const
    return adding.save(added, () => addCategory(added.parentId, added.name))
  }

  async function save() {
    const { empty, done } = texts[mode.value]
    if (!name.value) return void toast.error(empty)
    if (!canType.value) return
    const isDone = await runAction({ send, okText: done, after: changed })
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
