import { stageStates } from '../../../facts/orders'
import { photoStages } from '../../../facts/photos'
import { actions, logOperation } from '../../common/operationLog'
import { crewOf, factsOf, latest } from '../../common/orders/orderRow'
import { shootingStatus } from '../../common/orders/orderStatus'
import { keyOf, type Staff } from '../../common/orders/records'
import { photoFigures } from '../../common/stages/photoFigures'
import type { Studio } from '../../kernel/records'

/** What has brought the orders to where they stand: who opened them, and who imported their photos. */
export function seedOperationLog(studio: Studio) {
  const { collection } = studio
  for (const round of collection('rounds').where({ delType: 0 })) {
    const { order, spots } = factsOf(studio, round)
    const { beginner, refiner, designer } = round.stages

    function log([person]: Staff[], createTime: string, action: string, content = action) {
      const clerk = collection('clerks').find(person?.clerkId)
      const { id: actionId } = actions.find(({ actionName }) => actionName === action)!
      if (clerk && createTime) logOperation({ collection, clerk }, keyOf(round), { actionId, content, createTime })
    }
    function logImport(staff: Staff[], finished: string, stage: number, action: string) {
      const { imgNum } = photoFigures(studio, round, stage)
      if (imgNum) log(staff, finished, action, `${action}${imgNum}张`)
    }

    const called = order.seryName && `，套系“${order.seryName}”`
    if (round.growNum === 1) log(order.orderClerks, order.createTime, '新建订单', `新建订单${called}`)
    const shot = shootingStatus(spots) === stageStates.done ? latest(spots.map(({ finished }) => finished)) : ''
    logImport(crewOf(spots, 'photographer'), shot, photoStages.shooting, '导入原片')
    logImport(beginner.clerks, beginner.finished, photoStages.beginner, '导入初修片')
    logImport(refiner.clerks, refiner.finished, photoStages.refiner, '导入精修片')
    logImport(designer.clerks, designer.finished, photoStages.designer, '导入设计片')
  }
}
