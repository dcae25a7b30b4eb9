import { cardFlowEndpoints } from './cardFlows'
import { chargeEndpoints } from './charges'
import { holderEndpoints } from './holders'
import { cardImportEndpoints } from './importCards'
import { cardListEndpoints } from './list'
import { returnVisitEndpoints } from './returnVisits'

export { cardTemplateEndpoint } from './importCards'
export { cardColumns } from './list'
export { seedReturnVisits } from './returnVisits'

export const cardEndpoints = [
  ...cardListEndpoints,
  ...chargeEndpoints,
  ...cardFlowEndpoints,
  ...holderEndpoints,
  ...cardImportEndpoints,
  ...returnVisitEndpoints,
]
