import { customerStages, handOvers, ruleKinds } from '../../../facts/customers'
import type { Customer } from '../../common/customers/customer'
import { atWork } from '../../common/organisation/presence'
import type { Studio } from '../../kernel/records'
import { crmSetupOf } from '../crmSetup'
import { rotation, type AllotRule, type AllotStage } from './records'

type Allotted = Pick<
  Customer,
  'storeId' | 'intentionDegree' | 'channelId' | 'exploiterId' | 'purificationId' | 'netSalesId'
>

const idsOf = (text: string) => text.split(',').filter(Boolean).map(Number)

/** Which hand-over leads to a stage, and who has had the customer until then. */
function handOverTo(stage: number, { exploiterId, purificationId, netSalesId }: Allotted) {
  if (stage === customerStages.store) return { processType: handOvers.fromInviting, giver: netSalesId }
  if (stage === customerStages.invite && purificationId)
    return { processType: handOvers.fromPurifying, giver: purificationId }
  return { processType: handOvers.fromEntry, giver: exploiterId }
}

function nextInTurn(studio: Studio, { id, storeId, turns }: Readonly<AllotStage>, { allotClerkIds }: AllotRule) {
  const headsFollow = crmSetupOf(studio, storeId).headsFollowUp
  const receivers = idsOf(allotClerkIds).filter((clerkId) => {
    const clerk = atWork(studio, clerkId)
    return clerk && (headsFollow || !clerk.isManager)
  })
  const next = receivers[(receivers.indexOf(turns[allotClerkIds] ?? 0) + 1) % receivers.length] ?? 0
  studio.collection('allotRules').patch(id, { turns: { ...turns, [allotClerkIds]: next } })
  return next
}

/**
 * Who gets a customer that goes on to a stage, by the first rule in force that fits; it takes a turn where turns are
 * taken. 0 leaves the customer to be allocated by hand; undefined: no rule says anything.
 */
export function allotByRules(studio: Studio, customer: Allotted, stage: number): number | undefined {
  const { processType, giver } = handOverTo(stage, customer)
  const [handOver] = studio.collection('allotRules').where({ storeId: customer.storeId, processType })
  if (!handOver) return undefined
  const { setupRuleType, rules } = handOver
  const criteria: Record<number, number> = {
    [ruleKinds.intention]: customer.intentionDegree,
    [ruleKinds.staff]: giver,
    [ruleKinds.channel]: customer.channelId,
  }
  const criterion = criteria[setupRuleType]!
  const rule = rules.find(
    ({ ruleType, fromIds }) => Number(ruleType) === setupRuleType && idsOf(fromIds).includes(criterion),
  )
  if (!rule) return undefined
  if (rule.allotRule === rotation) return nextInTurn(studio, handOver, rule)
  const receivers: Partial<Record<string, number>> = {
    FEEDBACKPERSON: giver,
    FEEDBACKEXPLOITER: customer.exploiterId,
  }
  return atWork(studio, receivers[rule.allotRule], customer.storeId)?.id ?? 0
}
