import { ref, watch } from 'vue'
import { takeInChanges, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/mergeChanges'
import { mapData } from '@/core/request'
import { direction, loadRules, saveRule, type Plan, type Rule, type StepKinds } from './processSettings.api'
import { faultOf, rulesOf, startsAtVisit } from './rules'

export interface RuleRow {
  key: number
  rule: Rule
  /** As the service has it; undefined for one that was never saved. */
  saved: Rule | undefined
}

const isSame = (one: Rule, other: Rule | undefined) =>
  (['stepId1', 'timeType', 'day', 'stepId2'] as const).every((field) => isAlike(one[field], other?.[field]))
export const isUnsaved = ({ rule, saved }: RuleRow) => !isSame(rule, saved)

/** The rules of one plan, each of which saves itself when it is changed. */
export function usePlanRules(plan: Plan, kinds: StepKinds) {
  const load = async () => mapData(await loadRules(plan), (sent) => rulesOf(plan, sent))
  const loaded = useList(load, { staysWhile: () => rows.value.some(isUnsaved) })
  const rows = ref<RuleRow[]>([])
  let keys = 0
  watch(
    () => loaded.rows,
    (rules) => (rows.value = rules.map((rule) => ({ key: keys++, rule, saved: { ...rule } }))),
  )

  /** The reply to a new rule doesn't tell its id, without which every change would add it again. */
  async function learnId(row: RuleRow) {
    const result = await load()
    const isIt = (rule: Rule) => isSame(rule, row.saved) && !rows.value.some((other) => other.rule.id === rule.id)
    if (!result.ok) return false
    row.rule.id = row.saved!.id = result.data.findLast(isIt)?.id
    return true
  }

  /** Half of a colleague's rule would make no sense in one's own. */
  async function takeIn({ rule, saved }: RuleRow) {
    // no days are stored as none
    const stored = (one: Rule): Rule => ({ ...one, day: Number(one.day) })
    const read = async () => mapData(await load(), (rules) => stored(rules.find(({ id }) => id === rule.id) ?? saved!))
    const words = { labels: { '': '这条规则' }, texts: { '': () => undefined } }
    const taken = await takeInChanges<Rule>({ ...words, was: stored(saved!), mine: stored(rule), read })
    return taken && { ...Object.assign(rule, taken.mine) }
  }

  async function send(row: RuleRow) {
    const all = rows.value.map(({ rule }) => rule)
    const fault = faultOf(row.rule, all, kinds)
    if (fault) return void toast.warning(fault)
    if (row.saved && !row.rule.id && !(await learnId(row))) return
    const rule = row.rule.id ? await takeIn(row) : { ...row.rule }
    if (!rule) return
    const result = await saveRule(rule)
    if (!result.ok) return
    row.saved = rule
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
        saved: undefined,
      })
    },
    remove: (row: RuleRow) => (rows.value = rows.value.filter((other) => other !== row)),
  }
}
