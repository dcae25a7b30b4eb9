import { reactive, ref } from 'vue'
import { contentPlatform } from '@/common/apis'
import { runDelete, useFormDialog, useList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { alreadyDone, mapData, type Api } from '@/core/request'
import { deleteLabel, levelBelow, loadLabels, saveLabel, type LabelType, type MaterialLabel } from './labels.api'

interface LevelsOptions {
  type: () => LabelType
  service?: Api
  /** The levels load while this holds, and anew each time it comes true: their form is open. */
  when?: () => boolean
  longestName?: number
}

const levelNames = ['一级标签', '二级标签', '三级标签']

/** The three levels of the labels of one type, along the path that the user takes through them. */
export function useLabelLevels({ type, service = contentPlatform, when = () => true, longestName }: LevelsOptions) {
  /** The ids of the current labels, from the first level down. */
  const path = ref<number[]>([])

  function levelAt(depth: number) {
    const parents = () => path.value.slice(0, depth)
    const isShown = () => path.value.length >= depth
    const list = useList(() => loadLabels(service, levelBelow(type(), parents())), {
      about: () => [type(), parents()],
      when: () => when() && isShown(),
    })
    const tooLong = { max: longestName, message: `最大长度为${longestName}位`, trigger: 'change' }
    const dialog = useFormDialog<MaterialLabel | { labelId: ''; labelName: string }, MaterialLabel>({
      blank: () => ({ labelId: '', labelName: '' }),
      fromRow: ({ labelId, labelName }) => ({ labelId, labelName }),
      rules: { labelName: [required('请输入标签名称'), ...(longestName ? [tooLong] : [])] },
      save: (label) => saveLabel(service, { ...label, ...levelBelow(type(), parents()) }),
      idOf: ({ labelId }) => labelId,
      list,
    })

    const lossWith = async ({ labelId, labelName }: MaterialLabel) =>
      depth + 1 === levelNames.length
        ? mapData(alreadyDone, () => undefined)
        : mapData(await loadLabels(service, levelBelow(type(), [...parents(), labelId])), (below) =>
            below?.length ? `“${labelName}”还有 ${below.length} 个下级标签。` : undefined,
          )
    const isCurrent = ({ labelId }: MaterialLabel) => path.value[depth] === labelId
    const remove = (label: MaterialLabel) =>
      runDelete({
        loss: () => lossWith(label),
        send: () => deleteLabel(service, label.labelId),
        after() {
          if (isCurrent(label)) path.value = parents()
          return list.reload()
        },
      })
    return reactive({
      name: levelNames[depth]!,
      list,
      dialog,
      get isShown() {
        return isShown()
      },
      isCurrent,
      choose: ({ labelId }: MaterialLabel) => void (path.value = [...parents(), labelId]),
      remove,
    })
  }

  return reactive({
    levels: levelNames.map((_, depth) => levelAt(depth)),
    /** Back to the first level. */
    restart: () => void (path.value = []),
  })
}

export type LabelLevels = ReturnType<typeof useLabelLevels>
export type LabelLevel = LabelLevels['levels'][number]
