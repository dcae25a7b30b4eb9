import type { Area } from '../kernel/area'
import { folderEndpoints, seedFolderTemplates } from './folders'
import { photoViewEndpoints } from './photoViews'
import { pickEndpoints } from './picks'
import { settleEndpoints } from './settle'
import { windowStartEndpoints } from './windowStart'

export const selection: Area = {
  name: 'selection',
  seeds: {
    folderTemplates: seedFolderTemplates,
  },
  endpoints: {
    erpApi: [
      // the window
      ...windowStartEndpoints,
      ...photoViewEndpoints,
      ...pickEndpoints,
      ...folderEndpoints,
      ...settleEndpoints,
    ],
  },
}
