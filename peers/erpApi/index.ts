import { columnEndpoints } from './columns'
import { dayLoadEndpoints } from './dayLoads'
import { dictionaryEndpoints } from './dictionary'
import { factoryEndpoints } from './factories'
import { importFailureEndpoints } from './importFailures'
import { miniProgramEndpoints } from './miniProgram'
import { operationLogEndpoints } from './operationLog'
import { packageEndpoints } from './packages'
import { pageSizeEndpoints } from './pageSizes'
import { productEndpoints } from './products'
import { scheduleLabelEndpoints } from './scheduleLabels'
import { spotEndpoints } from './spots'

export const erpApi = [
  ...importFailureEndpoints,
  ...pageSizeEndpoints,
  ...operationLogEndpoints,
  ...columnEndpoints,
  ...dictionaryEndpoints,
  ...dayLoadEndpoints,
  ...productEndpoints,
  ...factoryEndpoints,
  ...spotEndpoints,
  ...packageEndpoints,
  ...scheduleLabelEndpoints,
  ...miniProgramEndpoints,
]
