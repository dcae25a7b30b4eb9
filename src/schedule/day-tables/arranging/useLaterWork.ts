import { computed, reactive, ref, watch } from 'vue'
import { askDespite, takeInRound, type ArrangedRound } from '@/common/rounds'
import { sendChange, unanswered } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { checkLaterWork, saveLaterWork } from './arranging.api'
import { comparable, laterWorkFormOf, laterWorkWords, missingTime, noLaterWork, sentLaterWork } from './forms'

/** The work after a shooting, one person for each task. A reload of the round leaves unsaved changes alone. */
export function useLaterWork(source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> }) {
  const form = ref(noLaterWork())
  const untouched = ref(JSON.stringify(form.value))
  /** What a save without an answer wanted. */
  let sent: typeof form.value | undefined
  const isChanged = computed(() => JSON.stringify(form.value) !== untouched.value)
  watch(
    () => source.round,
    (round) => {
      if (isChanged.value) return
      form.value = laterWorkFormOf(round!)
      untouched.value = JSON.stringify(form.value)
    },
  )

  async function save() {
    const gap = missingTime('选片', form.value.selection)
    if (gap) return void toast.error(gap)
    const taken = await takeInRound({
      key: source.round!,
      was: JSON.parse(untouched.value),
      mine: comparable(form.value),
      sent,
      formOf: laterWorkFormOf,
      ...laterWorkWords,
    })
    if (!taken) return
    sent = undefined // whatever it has come to, `untouched` knows it
    form.value = taken.mine
    untouched.value = JSON.stringify(taken.was)
    const work = sentLaterWork(form.value, source.round!)
    const check = await checkLaterWork(work)
    if (!check.ok && check.why !== 'refused') return void toast.error(check.msg || '保存失败，请检查网络后重试')
    if (!check.ok && !(await askDespite(check.msg))) return
    const result = await sendChange(saveLaterWork(work))
    sent = unanswered(result, comparable(form.value))
    if (!result.ok) return
    toast.success(result.msg || '保存成功')
    untouched.value = JSON.stringify(form.value)
    await source.reload() // the service has given a time its end, say
  }

  return reactive({ form, isChanged, save })
}
