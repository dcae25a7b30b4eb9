import type { Area } from '../common/area'
import { accountEndpoints } from './account'
import { clockEndpoints } from './clock'
import { contentEndpoints } from './content/endpoints'
import { seedContent } from './content/seed'
import { homeEndpoints } from './home/endpoints'
import { oftenFunctionEndpoints } from './home/oftenFunctions'
import { mapEndpoints } from './maps'
import { shellMenu } from './menu'
import { miniProgramEndpoints } from './miniProgram'
import { operationLogEndpoints } from './operation-log/endpoints'
import { seedOperationLog } from './operation-log/seed'
import { seedReleaseKey } from './releaseKey'
import { releaseEndpoints } from './releases'
import { reminderEndpoints } from './reminders/endpoints'
import { seedReminders } from './reminders/seed'
import { enterpriseEndpoints } from './sign-in/enterprise'
import { signInPages } from './sign-in/pages'
import { seedIdentities } from './sign-in/seed'
import { signInEndpoints } from './sign-in/signIn'
import { signUpEndpoints } from './sign-in/signUp'
import { workplaceEndpoints } from './sign-in/workplace'

export type * from './content/records'
export type * from './home/records'

export const shell: Area = {
  name: 'shell',
  seeds: {
    identities: seedIdentities,
    reminders: seedReminders,
    operationLog: seedOperationLog,
    content: seedContent,
    releaseKey: seedReleaseKey,
  },
  menu: shellMenu,
  endpoints: {
    storeApi: [
      ...signInEndpoints,
      ...workplaceEndpoints,
      ...signInPages,
      ...signUpEndpoints,
      ...enterpriseEndpoints,
      ...accountEndpoints,
      ...homeEndpoints,
      ...oftenFunctionEndpoints,
      ...contentEndpoints,
      ...clockEndpoints,
      ...releaseEndpoints,
    ],
    erpApi: [...operationLogEndpoints, ...miniProgramEndpoints],
    crmApi: reminderEndpoints,
    openPlatform: mapEndpoints,
  },
}
