import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { runAction, useFormDialog, useList, useSingleSave } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import {
  addLabel,
  deleteLabelGroup,
  deleteLabels,
  loadLabelGroups,
  loadLabels,
  saveLabelGroup,
  type Label,
  type LabelGroup,
  type LabelGroupForm,
} from './caseLabels.api'

const deleteQuestion = '此操作将永久删除该标签分组, 是否继续?'

/** The groups of a store's case labels, and the labels of the chosen one. */
export function useCaseLabels() {
  const groups = useList(loadLabelGroups)
  const chosen = shallowRef<LabelGroup>()
  /** The text of a new label while it is typed. */
  const newLabel = ref<string>()

  function choose(group?: LabelGroup) {
    chosen.value = group
    newLabel.value = undefined
  }
  watch(
    () => groups.rows,
    (rows) => {
      const same = groups.isRefreshed && rows.find(({ id }) => id === chosen.value?.id)
      if (same) chosen.value = same
      else choose(rows[0])
    },
  )

  const labels = useList(() => loadLabels(chosen.value!.id), {
    about: () => chosen.value,
    when: () => chosen.value,
  })
  /** Until its labels have been read anew, the group shows those that came with it. */
  const shown = computed(() => (chosen.value && labels.searched ? labels.rows : (chosen.value?.labelList ?? [])))

  const dialog = useFormDialog<LabelGroupForm, LabelGroup>({
    blank: () => ({ id: '', labelClassName: '' }),
    fromRow: ({ id, labelClassName }) => ({ id, labelClassName }),
    rules: { labelClassName: required('分组名称不能为空') },
    save: saveLabelGroup,
    okText: '成功',
    list: groups,
  })

  const removeGroup = ({ id }: LabelGroup) =>
    runAction({
      ask: deleteQuestion,
      declinedText: '已取消',
      send: () => deleteLabelGroup(id),
      okText: '已删除',
      after: groups.reload,
    })

  const single = useSingleSave<Omit<Label, 'id'>, unknown, Label>({
    load: ({ labelClassId }) => loadLabels(labelClassId),
    known: () => labels.rows,
    idOf: ({ id }) => id,
    isSame: ({ labelName }, wanted) => labelName === wanted.labelName,
    answerOf: () => undefined,
  })
  async function add() {
    const labelName = newLabel.value ?? ''
    const group = chosen.value
    await runAction({
      check() {
        if (!group) return '请添加分组标签'
        return labelName ? undefined : '标签名称不能为空'
      },
      send: () => {
        const label = { labelName, labelClassId: group!.id }
        return single.save(label, () => addLabel(label))
      },
      okText: '成功',
      after() {
        if (chosen.value !== group) return undefined
        newLabel.value = undefined
        return labels.reload()
      },
    })
  }

  const removeLabel = ({ id }: Label) =>
    runAction({
      ask: deleteQuestion,
      declinedText: '已取消',
      send: () => deleteLabels([id]),
      okText: '成功',
      after: labels.reload,
    })

  return reactive({ groups, chosen, choose, shown, newLabel, dialog, removeGroup, add, removeLabel })
}
