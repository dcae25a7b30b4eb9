import { computed, ref, watch } from 'vue'
import { runAction, useFormDialog, useLatest, useList, useShownAgain } from '@/core/blocks'
import { tell, toast } from '@/core/feedback'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import type { Channel, Message, PushRule } from './channels'
import { immediately, ruleName, usualTiming, withTrigger, type PushStep, type Timing } from './pushRule'

interface RuleForm extends Timing {
  stepParentId: number | ''
  stepId: number | ''
  message: Message
}

const blank = (): RuleForm => ({ stepParentId: '', stepId: '', ...immediately, message: {} })

const formOf = ({ stepParentId, stepId, triggerStatus, timeCount, timeUnit, time }: PushRule, message: Message) => ({
  stepParentId: Number(stepParentId),
  stepId,
  triggerStatus,
  timeCount: timeCount ?? '',
  timeUnit: timeUnit ?? '',
  time: time ?? '',
  message,
})

/** The rules of one channel, and the dialog that makes them. */
export function usePushRules(channel: Channel) {
  const { counts } = channel
  const list = useList(channel.rules, { figures: counts && { counts: () => counts() } })
  useShownAgain(list.refresh)
  const groups = useList(channel.steps)

  const dialog = useFormDialog<RuleForm, PushRule>({
    blank,
    load: async ({ id }) => mapData(await channel.rule(id), ({ rule, message }) => formOf(rule, message)),
    rules: { stepParentId: required('请选择推送环节', 'change'), stepId: required('请选择推送环节', 'change') },
    save({ message, stepId, triggerStatus, timeCount, timeUnit, time }, row) {
      const timing = { triggerStatus, timeCount, timeUnit, time }
      const name = ruleName(step.value!, timing)
      return channel.save({ id: row?.id ?? null, ruleName: name, stepId: Number(stepId), ...timing }, message)
    },
    list,
  })

  const steps = computed(() => groups.rows.find(({ id }) => id === dialog.form.stepParentId)?.steps ?? [])
  const step = computed(() => steps.value.find(({ id }) => id === dialog.form.stepId))

  /** While the message of a step is on its way, or where there is none, the rule can't be saved. */
  const hasMessage = ref(true)
  const latest = useLatest()
  async function choose(next: PushStep | undefined) {
    const { form } = dialog // that of this opening
    const stepId = next?.id ?? ''
    Object.assign(form, { stepId, message: {} }, next && usualTiming(next, form))
    hasMessage.value = false
    const found = await latest(next ? channel.template(next.id) : Promise.resolve(undefined))
    if (!found?.ok || dialog.form !== form) return
    hasMessage.value = found.data !== undefined
    if (found.data) return void (form.message = found.data)
    form.stepId = ''
    await tell('请联系客服添加模板')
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
    chooseGroup: () => choose(steps.value[0]),
    chooseStep: () => choose(step.value),
    setTrigger: (trigger: Timing['triggerStatus']) => Object.assign(dialog.form, withTrigger(trigger, dialog.form)),
    async turn(id: number, status: 0 | 1) {
      const result = await channel.turn(id, status)
      if (result.ok) {
        toast.success(status ? '已开启' : '已关闭')
        void list.refresh()
      }
      return result
    },
    remove: ({ id }: PushRule) =>
      runAction({
        ask: '删除操作, 是否继续?',
        declinedText: '已取消删除',
        send: () => channel.remove(id),
        okText: true,
        after: list.reload,
      }),
  }
}
