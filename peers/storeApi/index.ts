import { cloudEndpoints } from './cloud'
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
  ...headerEndpoints,
  ...cloudEndpoints,
]
