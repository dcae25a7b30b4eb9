import { cardFlowEndpoints } from './cardFlows'
import { cardRefundEndpoints } from './cardRefunds'
import { chargeEndpoints } from './charges'
import { holderEndpoints } from './holders'
import { cardImportEndpoints } from './importCards'
import { cardListEndpoints } from './list'
import { returnVisitEndpoints } from './returnVisits'

export { cardTemplateEndpoint } from './importCards'
export { seedReturnVisits } from './returnVisits'

export const cardEndpoints = [
  ...cardListEndpoints,
  ...chargeEndpoints,
  ...cardFlowEndpoints,
  ...cardRefundEndpoints,
  ...holderEndpoints,
  ...cardImportEndpoints,
  ...returnVisitEndpoints,
]
