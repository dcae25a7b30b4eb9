import { ref, watch } from 'vue'
import { useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { direction, loadRules, saveRule, type Plan, type Rule, type StepKinds } from './processSettings.api'
import { faultOf, rulesOf, startsAtVisit } from './rules'

export interface RuleRow {
  key: number
  rule: Rule
  /** Its fields as the service has them; empty for one that was never saved. */
  saved: string
}

const fieldsOf = ({ stepId1, timeType, day, stepId2 }: Rule) => [stepId1, timeType, day, stepId2].join()
export const isUnsaved = ({ rule, saved }: RuleRow) => fieldsOf(rule) !== saved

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
    const isIt = (rule: Rule) => fieldsOf(rule) === row.saved && !rows.value.some((other) => other.rule.id === rule.id)
    if (result.ok) row.rule.id = result.data.findLast(isIt)?.id
    return result.ok
  }

  async function send(row: RuleRow) {
    const all = rows.value.map(({ rule }) => rule)
    const fault = faultOf(row.rule, all, kinds)
    if (fault) return void toast.warning(fault)
    if (row.saved && !row.rule.id && !(await learnId(row))) return
    const rule = { ...row.rule }
    const result = await saveRule(rule)
    if (!result.ok) return
    row.saved = fieldsOf(rule)
    toast.success(result.msg || '保存成功')
    if (!rule.id) await learnId(row)
  }

  /** In turn: leaving the days for the button saves twice. */
  let saves = Promise.resolve()
  const save = (row: RuleRow) => (saves = saves.then(() => (rows.value.includes(row) ? send(row) : undefined)))

  return {
    loaded,
    rows,
    save,
    changeStart(row: RuleRow) {
      row.rule.timeType = startsAtVisit(row.rule, kinds) ? direction.before : direction.after
      return save(row)
    },
    add() {
      rows.value.push({
        key: keys++,
        rule: { planId: plan.id, stepId1: '', timeType: '', day: '', stepId2: '' },
        saved: '',
      })
    },
    remove: (row: RuleRow) => (rows.value = rows.value.filter((other) => other !== row)),
  }
}
