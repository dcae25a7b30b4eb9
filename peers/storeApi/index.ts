import { clockEndpoints } from './clock'
import { cloudEndpoints } from './cloud'
import { frameEndpoints } from './frame'
import { headerEndpoints } from './header'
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
  ...frameEndpoints,
  ...headerEndpoints,
  ...cloudEndpoints,
  ...clockEndpoints,
]
