import { accountEndpoints } from './account'
import { clockEndpoints } from './clock'
import { cloudEndpoints } from './cloud'
import { frameEndpoints } from './frame'
import { headerEndpoints } from './header'
import { releaseEndpoints } from './releases'
import { homeEndpoints } from './home'
import { oftenFunctionEndpoints } from './oftenFunctions'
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
  ...frameEndpoints,
  ...headerEndpoints,
  ...homeEndpoints,
  ...oftenFunctionEndpoints,
  ...cloudEndpoints,
  ...accountEndpoints,
  ...clockEndpoints,
  ...releaseEndpoints,
]
