import type { Area } from '../../common/area'
import { evaluationListEndpoints, qrCodeEndpoint } from './list'
import { evaluationMenu } from './rights'
import { satisfactionEndpoints } from './satisfaction'
import { seedEvaluations } from './seed'
import { settingEndpoints } from './settings'

/** What customers say of staff. */
export const evaluations: Area = {
  name: 'evaluations',
  seeds: { evaluations: seedEvaluations },
  menu: evaluationMenu,
  endpoints: {
    erpApi: [...evaluationListEndpoints, ...satisfactionEndpoints, ...settingEndpoints],
    groupOrderSystem: [qrCodeEndpoint],
  },
}
