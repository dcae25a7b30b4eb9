import { accountEndpoints } from './account'
import { clockEndpoints } from './clock'
import { cloudEndpoints } from './cloud'
import { contentEndpoints } from './content'
import { enterpriseEndpoints } from './enterprise'
import { homeEndpoints } from './home'
import { oftenFunctionEndpoints } from './oftenFunctions'
import { releaseEndpoints } from './releases'
import { serviceTypeEndpoints } from './serviceTypes'
import { sessionEndpoints } from './session'
import { signInPages } from './signInPages'
import { signUpEndpoints } from './signUp'
import { staffEndpoints } from './staff'
import { storeSettingEndpoints } from './storeSettings'
import { textCodeEndpoints } from './textCodes'

export const storeApi = [
  ...sessionEndpoints,
  ...signInPages,
  ...signUpEndpoints,
  ...textCodeEndpoints,
  ...staffEndpoints,
  ...storeSettingEndpoints,
  ...serviceTypeEndpoints,
  ...enterpriseEndpoints,
  ...homeEndpoints,
  ...contentEndpoints,
  ...oftenFunctionEndpoints,
  ...cloudEndpoints,
  ...accountEndpoints,
  ...clockEndpoints,
  ...releaseEndpoints,
]
