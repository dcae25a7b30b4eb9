import type { Area } from '../../common/area'
import { allocationEndpoints } from './allocation'
import { arrivalCodeEndpoints } from './arrivalCodes'
import { channelEndpoints } from './channels'
import { communicationEndpoints } from './communication'
import { dictionaryEndpoints } from './dictionary'
import { doorTeamEndpoints, doorTeamExport } from './doorTeams'
import { growthEndpoints } from './growth'
import { intakeEndpoints } from './intake'
import { settingsMenu } from './menu'
import { onlineFormEndpoints } from './onlineForms'
import { robotEndpoints } from './robots'
import { seedCustomerSettings } from './seed'
import { setupEndpoints } from './setup'

export const customerSettings: Area = {
  name: 'customerSettings',
  seeds: { customerSettings: seedCustomerSettings },
  menu: settingsMenu,
  endpoints: {
    crmApi: [
      ...setupEndpoints,
      ...dictionaryEndpoints,
      ...channelEndpoints,
      ...allocationEndpoints,
      ...communicationEndpoints,
      ...growthEndpoints,
      ...doorTeamEndpoints,
      ...onlineFormEndpoints,
      ...arrivalCodeEndpoints,
    ],
    storeApi: robotEndpoints,
    openPlatform: [doorTeamExport, ...intakeEndpoints],
  },
}
