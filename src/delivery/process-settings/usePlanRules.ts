import { ref, watch } from 'vue'
import { sendChange, takeInChanges, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/isAlike'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { inTurn } from '@/core/helpers/turns'
import { mapData } from '@/core/request'
import { directions, loadRules, saveRule, type Plan, type Rule, type StepKinds } from './processSettings.api'
import { endsOf, faultOf, rulesOf, startsAtVisit } from './rules'

type Fields = Pick<Rule, 'stepId1' | 'timeType' | 'day' | 'stepId2'>

interface RuleRow {
  key: number
  rule: Rule
  /** As the service has it; none before its first save. */
  saved?: Fields
  /** As it went out last, whether or not an answer came. */
  sent?: Fields
}

const fieldsOf = ({ stepId1, timeType, day, stepId2 }: Rule): Fields => ({ stepId1, timeType, day, stepId2 })
export const isUnsaved = ({ rule, saved }: RuleRow) => !saved || !isAlike(fieldsOf(rule), saved)

/** The rules of one plan, each of which saves itself when it is changed. */
export function usePlanRules(plan: Plan, kinds: StepKinds) {
  const load = async () => mapData(await loadRules(plan), (sent) => rulesOf(plan, sent))
  const loaded = useList(load, { staysWhile: () => rows.value.some(isUnsaved) })
  const rows = ref<RuleRow[]>([])
  let keys = 0
  watch(
    () => loaded.rows,
    (rules) => (rows.value = rules.map((rule) => ({ key: keys++, rule, saved: fieldsOf(rule) }))),
  )

  /** The reply to a new rule doesn't tell its id, without which every change would add it again. */
  async function learnId(row: RuleRow) {
    const result = await load()
    const isSent = (rule: Rule) =>
      isAlike(fieldsOf(rule), row.sent) && !rows.value.some((other) => other.rule.id === rule.id)
    const stored = result.ok && result.data.findLast(isSent)
    if (stored) Object.assign(row, { saved: row.sent, rule: { ...row.rule, id: stored.id } })
    return result.ok
  }

  /** A stored rule with what colleagues have changed of it since it was loaded. */
  async function withTheirs({ rule, saved }: RuleRow) {
    const mine = fieldsOf(rule)
    const taken = await takeInChanges({
      was: saved!,
      mine,
      labels: { steps: '阶段', day: '天数' },
      together: { steps: ['stepId1', 'timeType', 'stepId2'] },
      read: async () => mapData(await load(), (rules) => rules.filter(({ id }) => id === rule.id).map(fieldsOf)[0]),
    })
    // the user may have gone on meanwhile
    if (taken) Object.assign(rule, mergeChanges(mine, fieldsOf(rule), taken.mine).merged)
    return taken?.mine
  }

  /** Another start may leave an end that no longer follows it; what was stored so may stay so. */
  function orderFaultOf({ rule, saved }: RuleRow) {
    const isAsStored = saved && isAlike({ ...fieldsOf(rule), day: saved.day }, saved)
    const end = endsOf(rule, kinds).find(({ step }) => step === rule.stepId2)
    return end?.disabled && !isAsStored ? '阶段1改变后，请重新选择阶段2' : undefined
  }

  async function send(row: RuleRow) {
    const all = rows.value.map(({ rule }) => rule)
    const fault = faultOf(row.rule, all, kinds) ?? orderFaultOf(row)
    if (fault) return void toast.warning(fault)
    if (row.sent && !row.rule.id && !(await learnId(row))) return
    const fields = row.rule.id ? await withTheirs(row) : fieldsOf(row.rule)
    if (!fields) return
    row.sent = fields
    const result = await sendChange(saveRule({ ...row.rule, ...fields }))
    if (!result.ok) return
    row.saved = fields
    toast.success(result.msg || '保存成功')
    if (!row.rule.id) await learnId(row)
  }

  /** In turn: leaving the days for the button saves twice. */
  const saving = inTurn()
  const save = (row: RuleRow) => saving(async () => (rows.value.includes(row) ? send(row) : undefined))

  return {
    loaded,
    rows,
    save,
    /** Once all saves under way have ended. */
    areSaved: () => saving(async () => !rows.value.some(isUnsaved)),
    changeStart(row: RuleRow) {
      row.rule.timeType = startsAtVisit(row.rule, kinds) ? directions.codes.before : directions.codes.after
      return save(row)
    },
    add() {
      rows.value.push({ key: keys++, rule: { planId: plan.id, stepId1: '', timeType: '', day: '', stepId2: '' } })
    },
    remove: (row: RuleRow) => (rows.value = rows.value.filter((other) => other !== row)),
  }
}
