import { handOvers, ruleKinds } from '../../../facts/customers'
import { staffAtWork } from '../../common/organisation/presence'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { settingsPage } from './menu'
import { rotation, type AllotRule } from './records'

const processTypes: number[] = Object.values(handOvers)
const mostIntentionRules = 6
/** Right after the entry nobody knows the intention yet. */
const kindsOf = (processType: number): number[] => {
  const { intention, staff, channel } = ruleKinds
  return processType === handOvers.fromEntry ? [staff, channel] : [intention, staff, channel]
}

export const blankRule: AllotRule = {
  ruleType: '',
  fromIds: '',
  echoData: '',
  allotRule: '',
  allotDepartmentId: '',
  allotClerkIds: '',
  allotEchoData: '',
}

const noRules = { setupRuleType: ruleKinds.staff as number, rules: [] as AllotRule[] }

interface SentStage {
  processType: number
  setupRuleType: number | string
  ruleList?: object[][]
}

function objectionTo({ fromIds, allotRule, allotClerkIds }: AllotRule) {
  if (!fromIds || !allotRule) return '每条分配规则都要选择条件和规则，不需要的请删除'
  if (allotRule === rotation && !allotClerkIds) return '部门轮单需要选择所属人员'
}

export const allocationEndpoints = [
  route('get', 'setup/allot/rule/list', settingsPage, ({ collection, store }) =>
    ok(
      processTypes.map((processType) => {
        const { setupRuleType, rules } =
          collection('allotRules').where({ storeId: store.id, processType })[0] ?? noRules
        const ruleList = kindsOf(processType).map((kind) => rules.filter(({ ruleType }) => Number(ruleType) === kind))
        return { processType, setupRuleType, ruleList }
      }),
    ),
  ),

  route<{ allotRuleList?: SentStage[] }>(
    'post',
    'setup/allot/rule/save',
    settingsPage,
    ({ collection, store, body }) => {
      const stages = (body.allotRuleList ?? []).map(({ processType, setupRuleType, ruleList = [] }) => ({
        processType,
        setupRuleType: Number(setupRuleType),
        rules: ruleList.flat().map((rule) => saveForm(rule, blankRule)),
      }))
      for (const { processType, setupRuleType, rules } of stages) {
        if (!processTypes.includes(processType) || !kindsOf(processType).includes(setupRuleType))
          return refuse('分配方式不正确')
        if (rules.filter(({ ruleType }) => Number(ruleType) === ruleKinds.intention).length > mostIntentionRules)
          return refuse('意向度最多添加六个规则')
        const inForce = rules.filter(({ ruleType }) => Number(ruleType) === setupRuleType)
        const objection = inForce.map(objectionTo).find(Boolean)
        if (objection) return refuse(objection)
      }
      for (const { processType, ...fields } of stages) {
        const key = { storeId: store.id, processType }
        collection('allotRules').upsert(key, { ...fields, turns: collection('allotRules').where(key)[0]?.turns ?? {} })
      }
      return ok()
    },
  ),

  /** The store's departments, each with its staff. */
  route('get', 'customer/department/list', settingsPage, ({ collection, store }) =>
    ok(
      collection('departments')
        .where({ storeId: store.id })
        .map(({ id, departmentName }) => ({
          id,
          name: departmentName,
          type: 1,
          subList: staffAtWork({ collection }, { departmentId: id }).map((clerk) => ({
            id: clerk.id,
            name: clerk.name,
            type: 2,
          })),
        })),
    ),
  ),
]
