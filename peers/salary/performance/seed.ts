import { factsOf } from '../../common/orders/orderRow'
import type { Studio } from '../../kernel/records'
import { allocate, allocateService } from '../../payments/allocate'
import { finishedAt, postsByStage, type SharedStage } from '../../payments/splitSettings'

/** Whoever has worked for an order has earned from it since. */
export function seedShares(studio: Studio) {
  const { collection } = studio
  for (const round of collection('rounds').where({ delType: 0 })) {
    const facts = factsOf(studio, round)
    if (!collection('splitSettings').where({ storeId: facts.order.storeId }).length) continue
    for (const stage of Object.keys(postsByStage) as SharedStage[]) {
      const done = finishedAt(facts, stage)
      if (done) allocate(studio, round, stage, done)
    }
    for (const line of facts.services) if (line.finished) allocateService(studio, line, line.finished)
  }
}
