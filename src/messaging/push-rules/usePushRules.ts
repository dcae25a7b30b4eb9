import { computed, ref, watch } from 'vue'
import { runDelete, useFormDialog, useLatest, useList } from '@/core/blocks'
import { tell, toast } from '@/core/feedback'
import { required } from '@/core/helpers/texts'
import { mapData, notSent, type CallResult } from '@/core/request'
import type { Channel, Message, PushRule } from './channels'
import {
  aDay,
  hourOf,
  immediately,
  isBefore,
  ruleName,
  timeAt,
  timeUnits,
  triggers,
  type PushStep,
  type Timing,
} from './pushRule'

/** Count, unit and hour stay in the form while a rule sends at once: the next trigger finds them again. */
interface RuleForm extends Timing {
  stepParentId: number | ''
  stepId: number | ''
  message: Message
}

const blank = (): RuleForm => ({
  stepParentId: '',
  stepId: '',
  triggerStatus: triggers.codes.atOnce,
  ...aDay,
  message: {},
})

const formOf = (
  { stepParentId, stepId, triggerStatus, timeCount, timeUnit, time }: PushRule,
  message: Message,
): RuleForm => ({
  stepParentId: Number(stepParentId),
  stepId,
  triggerStatus,
  ...(triggers.is(triggerStatus, 'atOnce')
    ? aDay
    : {
        timeCount: timeCount ?? aDay.timeCount,
        timeUnit: timeUnit ?? aDay.timeUnit,
        time: timeAt(hourOf(time ?? '')),
      }),
  message,
})

/** A count that was emptied is 0, and only days have an hour. */
const timingOf = ({ triggerStatus, timeCount, timeUnit, time }: RuleForm): Timing =>
  triggers.is(triggerStatus, 'atOnce')
    ? immediately
    : { triggerStatus, timeCount: Number(timeCount) || 0, timeUnit, time: timeUnits.is(timeUnit, 'days') ? time : '' }

/** The rules of one channel, and the dialog that makes them. */
export function usePushRules(channel: Channel) {
  const { counts } = channel
  const list = useList(channel.rules, { figures: counts && { counts: () => counts() } })
  const groups = useList(channel.steps)

  const stepsOf = ({ stepParentId }: RuleForm) => groups.rows.find(({ id }) => id === stepParentId)?.steps ?? []
  const stepOf = (form: RuleForm) => stepsOf(form).find(({ id }) => id === form.stepId)
  const nameOf = (form: RuleForm) => ruleName(stepOf(form) ?? { stepName: '' }, timingOf(form))
  async function read(id: number): Promise<CallResult<RuleForm>> {
    const stored = await channel.rule(id)
    // a rule without words of its own has those of its step
    const usual = stored.ok && !stored.data.message ? await channel.template(stored.data.rule.stepId) : undefined
    if (usual && !usual.ok) return mapData(usual, blank)
    return mapData(stored, ({ rule, message = usual?.data }) => {
      const form = formOf(rule, message ?? {})
      // a step that is no longer on offer has no name, and one without words sends nothing: another one is to be chosen
      return message && stepOf(form) ? form : { ...form, stepParentId: '', stepId: '' }
    })
  }
  /** The step of the rule as it was when it was opened. */
  let stepBefore: RuleForm['stepId'] = ''

  const dialog = useFormDialog<RuleForm, PushRule>({
    blank,
    async load({ id }) {
      await groups.refresh()
      if (groups.failed) return notSent
      const stored = await read(id)
      if (stored.ok) stepBefore = stored.data.stepId
      return stored
    },
    read: ({ id }) => read(id),
    rules: { stepParentId: required('请选择推送环节', 'change'), stepId: required('请选择推送环节', 'change') },
    // half of a colleague's rule would make no sense in one's own
    labels: { '': '推送规则' },
    texts: { '': nameOf },
    save(rule, row) {
      const sent = { id: row?.id ?? null, ruleName: nameOf(rule), stepId: Number(rule.stepId), ...timingOf(rule) }
      return channel.save(sent, rule.message)
    },
    list,
  })

  const steps = computed(() => stepsOf(dialog.form))
  const step = computed(() => stepOf(dialog.form))

  /** While the message of a step is on its way, or where there is none, the rule can't be saved. */
  const hasMessage = ref(true)
  const latest = useLatest()
  /** The store has worded its message itself: that one comes back with its step. */
  async function takeBackStored(form: RuleForm, { id }: PushRule) {
    const stored = await latest(read(id))
    if (!stored || dialog.form !== form) return
    hasMessage.value = stored.ok
    Object.assign(form, stored.ok ? stored.data : { stepId: '' })
  }
  async function beginWith(form: RuleForm, next: PushStep | undefined) {
    // text messages go out days before something, and not otherwise
    const comesBefore = next !== undefined && isBefore(next)
    if (comesBefore && !channel.hasResponses && !timeUnits.is(form.timeUnit, 'days')) Object.assign(form, aDay)
    const triggerStatus = triggers.codes[comesBefore ? 'before' : 'atOnce']
    Object.assign(form, { stepId: next?.id ?? '', message: {}, triggerStatus })
    const found = await latest(next ? channel.template(next.id) : Promise.resolve(undefined))
    if (!found || dialog.form !== form) return
    hasMessage.value = found.ok && found.data !== undefined
    if (found.ok && found.data) form.message = found.data
    else form.stepId = '' // to be chosen again
    if (found.ok && !found.data) await tell('请联系客服添加模板')
  }
  function choose(next: PushStep | undefined) {
    const { form, row } = dialog
    hasMessage.value = false
    const isStored = channel.hasResponses && next?.id === stepBefore
    return row && isStored ? takeBackStored(form, row) : beginWith(form, next)
  }
  // the message of an earlier opening is none of this one's
  watch(
    () => dialog.form,
    () => {
      hasMessage.value = true
      void latest(Promise.resolve())
    },
  )

  return {
    list,
    groups,
    dialog,
    steps,
    step,
    hasMessage,
    /** Begins anew; with another step of the group, count and hour stay. */
    chooseGroup() {
      Object.assign(dialog.form, aDay)
      return choose(steps.value[0])
    },
    chooseStep: () => choose(step.value),
    async turn(id: number, status: 0 | 1) {
      const result = await channel.turn(id, status)
      if (result.ok) {
        toast.success(status ? '已开启' : '已关闭')
        void list.refresh()
      }
      return result
    },
    remove: ({ id }: PushRule) =>
      runDelete({
        ask: '删除操作, 是否继续?',
        send: () => channel.remove(id),
        okText: true,
        after: list.reload,
      }),
  }
}
