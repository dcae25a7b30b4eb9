import { computed } from 'vue'
import { asNow, filledForm, runAction, useFormDialog, useList } from '@/core/blocks'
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

export function useGrowthRules() {
  const list = useList(loadRules)
  const sources = useList(loadSources)

  const dialog = useFormDialog<RuleForm, GrowthRule>({
    blank,
    fromRow: formOf,
    check: objectionTo,
    rules: { originalType: required('原服务类型不能为空'), targetType: required('目标服务类型不能为空') },
    save: (form) => saveRule(form),
    okText: (row) => (row ? '修改成功' : '添加成功'),
    list,
  })
  const source = computed(() => sources.rows.find(({ id }) => id === dialog.form.originalType))
  const targets = computed(() => source.value?.targetList ?? [])
  const conditions = computed(() => conditionsOf(dialog.form))

  function sourceChosen() {
    Object.assign(dialog.form, noTarget, { originalTypeCode: source.value?.originalType ?? '' })
    dialog.control?.clearValidate()
  }

  function targetChosen() {
    dialog.form.targetTypeCode = targets.value.find(({ id }) => id === dialog.form.targetType)?.targetType ?? ''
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

  return { list, dialog, sources, targets, conditions, sourceChosen, targetChosen, turn, remove }
}
