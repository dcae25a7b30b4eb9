import { computed, reactive, ref } from 'vue'
import { runAction, useList, useSingleSave } from '@/core/blocks'
import { mapData } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { addSubject, changeSubject, loadSubjectTrees, removeSubject } from './subjects.api'
import { treeOf, type SubjectNode } from './subjectTree'

const deepest = 3
const incomeRoot = 12

function nodesBelow(nodes: readonly SubjectNode[]): SubjectNode[] {
  return nodes.flatMap((node) => [node, ...nodesBelow(node.children)])
}

/** The tree of subjects: adding below the chosen one, or changing it. */
export function useSubjectEditor() {
  const tree = useList(async () => mapData(await loadSubjectTrees(), treeOf))
  const mode = ref<'add' | 'change'>('add')
  const chosenId = ref<number>()
  const chosen = computed(() => nodesBelow(tree.rows).find(({ id }) => id === chosenId.value))
  const name = ref('')
  const parentId = ref<number>()

  /** The subject above the one that is typed. */
  const parent = computed(() => {
    if (mode.value === 'add' || !chosen.value) return chosen.value
    return parents.value.find(({ id }) => id === parentId.value) ?? chosen.value.parent ?? chosen.value
  })
  /** Where a subject of the third level can move. */
  const parents = computed(() => (chosen.value?.level === deepest ? chosen.value.parent!.parent!.children : []))

  const storedName = () => (mode.value === 'change' ? (chosen.value?.label ?? '') : '')
  useUnsavedWork(() => name.value !== storedName())
  function begin() {
    name.value = storedName()
    parentId.value = mode.value === 'change' ? chosen.value?.parent?.id : undefined
  }

  function fault() {
    const node = chosen.value
    if (mode.value === 'add' && node?.level === deepest) return '最多添加三级类目!'
    if (mode.value === 'change' && node?.level === 1) return '一级分类不可修改!'
    if (!node) return '请选择父级名称'
    if (!name.value) return '请输入父级名称'
    return parent.value?.label === name.value ? '科目表名称不能相同!' : undefined
  }

  const adding = useSingleSave<Parameters<typeof addSubject>[0]>()
  function send() {
    const node = chosen.value!
    const subject = { categoryName: name.value, type: node.id === incomeRoot ? 1 : 2 } as const
    if (mode.value === 'add') {
      const added = { ...subject, parentId: node.id }
      return adding.save(added, () => addSubject(added))
    }
    const isMoved = parentId.value !== node.parent?.id
    return changeSubject({ ...subject, id: node.id, ...(isMoved && { parentId: parentId.value }) })
  }
  const save = () => runAction({ check: fault, send, okText: true, after: reload })

  async function reload() {
    await tree.reload()
    begin()
  }

  const remove = () =>
    runAction({
      check: () => {
        if (!chosen.value) return '请选择科目'
        return chosen.value.children.length ? '请先删除该类别下的子分类后再来删除此类别!' : undefined
      },
      send: () => removeSubject(chosen.value!.id),
      okText: true,
      after: reload,
    })

  return reactive({
    tree,
    mode,
    chosen,
    name,
    parent,
    parentId,
    parents,
    choose(id: number) {
      chosenId.value = id
      begin()
    },
    changeMode(next: 'add' | 'change') {
      mode.value = next
      begin()
    },
    save,
    remove,
  })
}
