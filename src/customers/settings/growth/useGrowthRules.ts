import { computed } from 'vue'
import { asNow, choicesOf, filledForm, runAction, useFormDialog, useList, withPresent } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { conditionsOf, objectionTo } from './conditions'
import { deleteRule, loadRules, loadSources, saveRule, type GrowthRule, type RuleForm } from './growth.api'

const noTarget = {
  targetType: '',
  targetTypeCode: '',
  orderDays: '',
  marryDays: '',
  expectedDays: '',
  birthDays: '',
} as const
const blank = (): RuleForm => ({ id: '', originalType: '', originalTypeCode: '', ...noTarget, status: 1 })
const formOf = (rule: GrowthRule) => filledForm(blank(), rule)

/** Another target has other conditions: what was typed for the one before isn't in sight, and doesn't count. */
function withShownCounts(form: RuleForm): RuleForm {
  const shown = conditionsOf(form).map(({ count }) => [count, form[count]])
  const { orderDays, marryDays, expectedDays, birthDays } = noTarget
  return { ...form, orderDays, marryDays, expectedDays, birthDays, ...Object.fromEntries(shown) }
}

export function useGrowthRules() {
  const list = useList(loadRules)
  const sources = useList(loadSources)

  const dialog = useFormDialog<RuleForm, GrowthRule>({
    blank,
    fromRow: formOf,
    labels: { rule: '成长规则' },
    together: { rule: ['originalType', 'originalTypeCode', ...(Object.keys(noTarget) as (keyof typeof noTarget)[])] },
    check: objectionTo,
    rules: { originalType: required('原服务类型不能为空'), targetType: required('目标服务类型不能为空') },
    save: (form) => saveRule(withShownCounts(form)),
    okText: (row) => (row ? '修改成功' : '添加成功'),
    list,
  })
  const source = computed(() => sources.rows.find(({ id }) => id === dialog.form.originalType))
  /** The rule that is edited names the types that are gone. */
  const edited = computed(() => list.rows.find(({ id }) => id === dialog.form.id))
  const nameOf = (type: 'originalType' | 'targetType') =>
    edited.value?.[type] === dialog.form[type] ? edited.value?.[`${type}Name`] : undefined
  const origins = computed(() =>
    withPresent(choicesOf(sources.rows, 'originalName', 'id'), dialog.form.originalType, nameOf('originalType')),
  )
  const targets = computed(() =>
    withPresent(choicesOf(source.value?.targetList, 'targetName', 'id'), dialog.form.targetType, nameOf('targetType')),
  )
  const conditions = computed(() => conditionsOf(dialog.form))

  function sourceChosen() {
    Object.assign(dialog.form, noTarget, { originalTypeCode: source.value?.originalType ?? '' })
    dialog.control?.clearValidate()
  }

  function targetChosen() {
    const chosen = source.value?.targetList?.find(({ id }) => id === dialog.form.targetType)
    dialog.form.targetTypeCode = chosen?.targetType ?? ''
    dialog.control?.clearValidate()
  }

  const turn = (rule: GrowthRule, status: number) =>
    asNow(list, rule, (now) => saveRule({ ...formOf(now), status }, '修改成功'))

  const remove = (rule: GrowthRule) =>
    runAction({
      ask: '是否删除该成长规则?',
      askTitle: '删除',
      send: () => deleteRule(rule),
      okText: '删除成功',
      after: list.reload,
    })

  return { list, dialog, origins, targets, conditions, sourceChosen, targetChosen, turn, remove }
}
