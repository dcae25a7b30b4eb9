import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { sendChange, takeInChanges, useFormControl, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { whileBusy } from '@/core/presses'
import { mapData } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { splitTypes } from '@facts/codes'
import { loadSplitSettings, type SplitSetting } from '../../split-settings/splitSettings.api'
import { saveRatios, type Ratios } from './salesRatios.api'

export const ratioGroups = [
  { type: splitTypes.early, name: '开单业绩' },
  { type: splitTypes.recharge, name: '充值业绩' },
]
export const ratioNames = { masterRate: '主门市比重', slaveRate: '副门市比重' }
/** What is shared out is one sum: half of a colleague's shares would make more or less of it. */
const words = {
  labels: { rates: '业绩比重', status: '是否启用' },
  texts: { rates: ({ masterRate, slaveRate }: Ratios) => `主${masterRate}%、副${slaveRate}%` },
  together: { rates: ['masterRate', 'slaveRate'] },
}

/** By the type of the income. What the store has never saved has no id to save it by. */
type Groups = Partial<Record<number, Ratios>>
const groupsOf = (settings: readonly SplitSetting[] | null): Groups =>
  Object.fromEntries(
    ratioGroups.flatMap(({ type }) => {
      const { id = 0, status, masterRate, slaveRate } = settings?.find((one) => Number(one.type) === type) ?? {}
      const ratios = {
        id,
        masterRate: masterRate ?? '',
        slaveRate: slaveRate ?? '',
        status: Number(Number(status) === 1),
      }
      return id ? [[type, ratios]] : []
    }),
  )

/** How sellers share what they sell. Each group is saved for itself, and only if it was changed. */
export function useSalesRatios() {
  const stored = useList(loadSplitSettings, { staysWhile: () => changed.value.length })
  const was = shallowRef<Groups>({})
  const form = ref<Groups>({})
  const { control, hold } = useFormControl()
  const changed = computed(() =>
    ratioGroups.map(({ type }) => type).filter((type) => !isAlike(form.value[type], was.value[type])),
  )
  useUnsavedWork(() => changed.value.length > 0)
  watch(
    () => stored.rows,
    (settings) => {
      was.value = groupsOf(settings)
      form.value = copyOf(was.value)
    },
  )

  function faultOf(type: number) {
    const tooLarge = (['masterRate', 'slaveRate'] as const).find((field) => Number(form.value[type]![field]) > 100)
    return tooLarge && `${ratioNames[tooLarge]}不能大于100`
  }

  async function saveGroup(type: number) {
    const mine = copyOf(form.value[type]!)
    const opened = was.value[type]!
    const read = async () => mapData(await loadSplitSettings(), (settings) => groupsOf(settings)[type] ?? opened)
    const taken = await takeInChanges({ was: opened, mine, read, ...words })
    if (!taken || !(await sendChange(saveRatios(taken.mine))).ok) return
    was.value = { ...was.value, [type]: taken.mine }
    form.value[type] = copyOf(taken.mine)
    toast.success('保存成功')
  }

  const save = () =>
    whileBusy(async () => {
      if (!(await control.value?.validate().catch(() => false))) return
      for (const type of changed.value) if (!faultOf(type)) await saveGroup(type)
      // what is still to be done is told last, or the success of the other group would hide it
      const fault = changed.value.map(faultOf).find(Boolean)
      if (fault) toast.warning(fault)
    })

  return reactive({ stored, form, hold, save })
}
