import { computed, reactive, ref, shallowRef } from 'vue'
import { useContent } from '@/common/content'
import { runDelete, sendKnowing, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, notSent } from '@/core/request'
import { plansOf, whoIsPaidBy } from '../category-plans/lostPlans'
import type { PlanKind } from '../planKinds'
import { deleteCategory, loadCategories, saveCategory, type Category, type CategoryForm } from './categories.api'

/** The tree stands on the kind itself, which is no category. */
const root = 0

/** The kind itself is the first level. */
function levelOf(category: Category | undefined) {
  if (!category) return 1
  return category.parentId === '' ? 2 : 3
}

/** The categories of one kind of plan: adding below the chosen one, or changing it. */
export function useCategoryEditor(kind: PlanKind) {
  const list = useList(() => loadCategories(kind))
  const nodesBelow = (parentId: number | ''): object[] =>
    list.rows
      .filter((category) => category.parentId === parentId)
      .map(({ id, categoryName: label }) => ({ id, label, children: nodesBelow(id) }))
  const tree = computed(() => [{ id: root, label: kind.name, children: nodesBelow('') }])

  const chosen = shallowRef<Category>()
  /** The level stays when nothing is chosen any more, and with it the buttons. */
  const level = ref(1)

  const { dialog: editor } = useContent<Category, CategoryForm>({
    what: '类别',
    list,
    form: {
      blank: () => ({
        id: '',
        categoryName: '',
        salaryType: '',
        status: 1,
        parentId: '',
        classification: kind.name,
      }),
      fromRow: ({ id, categoryName, salaryType, status, parentId }) => {
        const classification = list.rows.find((category) => category.id === parentId)?.categoryName ?? kind.name
        return { id, categoryName, salaryType, status, parentId, classification }
      },
      check({ categoryName, salaryType }) {
        if (!categoryName) return '请输入类别名称'
        return salaryType === '' ? '请选择提成类型' : undefined
      },
      save(form, stored) {
        const send = () => saveCategory(kind, form)
        if (!stored || stored.salaryType === form.salaryType) return send()
        const lossOfPlans = async () =>
          mapData(
            await plansOf(kind, [stored.id]),
            ({ length }) => length > 0 && '该类别已有方案，修改类型后需要重新设置，',
          )
        return sendKnowing({ rule: () => whoIsPaidBy(kind, [stored.id]), loss: lossOfPlans, ask: '是否继续？' }, send)
      },
      okText: '保存类别成功',
      labels: { categoryName: '类别名称', salaryType: '类型', status: '是否可用' },
      // the next one stands beside it
      saved(): void {
        const { parentId, classification } = editor.form
        begin({ parentId, classification })
      },
    },
  })

  function begin(preset?: Partial<CategoryForm>) {
    chosen.value = undefined
    void editor.add(preset)
  }
  begin()

  function choose(id: number) {
    chosen.value = list.rows.find((category) => category.id === id)
    level.value = levelOf(chosen.value)
    if (chosen.value) edit()
    else begin()
  }

  function add() {
    const above = level.value === 2 ? chosen.value : undefined
    const { status } = editor.form
    void editor.add({
      status,
      ...(above && { parentId: above.id, salaryType: above.salaryType, classification: above.categoryName }),
    })
  }

  const edit = () => chosen.value && void editor.edit(chosen.value)

  const below = ({ id }: Category) => list.rows.filter(({ parentId }) => parentId === id)
  const idsWith = (category: Category) => [category, ...below(category)].map(({ id }) => id)
  async function whoIsPaid(category: Category) {
    await list.refresh()
    return list.failed ? notSent : whoIsPaidBy(kind, idsWith(category))
  }
  const lossWith = async (category: Category) =>
    mapData(await plansOf(kind, idsWith(category)), ({ length: plans }) => {
      const { length: categories } = below(category)
      const contents = [...(categories ? [`${categories} 个子类别`] : []), ...(plans ? [`${plans} 个方案`] : [])]
      return contents.length > 0 && `“${category.categoryName}”下还有 ${contents.join('和 ')}。`
    })
  function remove() {
    const category = chosen.value
    if (!category) return void toast.warning('请选择一个要删除的类别')
    return runDelete({
      atOnce: true,
      rule: () => whoIsPaid(category),
      loss: () => lossWith(category),
      send: () => deleteCategory(category.id),
      okText: '删除类目成功',
      after() {
        begin()
        return list.reload()
      },
    })
  }

  return reactive({ list, tree, level, chosen, editor, choose, add, edit, remove })
}
