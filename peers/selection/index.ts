import type { Area } from '../common/area'
import { folderEndpoints, seedFolderTemplates } from './folders'
import { listEndpoints } from './list'
import { selectionMenu } from './menu'
import { photoViewEndpoints } from './photoViews'
import { pickEndpoints } from './picks'
import { seedCloudStore, seedSelections } from './seed'
import { settleEndpoints } from './settle'
import { demoSoundEndpoints, seedSoundRecords, soundRecordEndpoints } from './soundRecords'
import { windowStartEndpoints } from './windowStart'

export const selection: Area = {
  name: 'selection',
  seeds: {
    folderTemplates: seedFolderTemplates,
    cloudStore: seedCloudStore,
    picks: seedSelections,
    soundRecords: seedSoundRecords,
  },
  menu: selectionMenu,
  endpoints: {
    uploads: demoSoundEndpoints,
    erpApi: [
      // the list
      ...listEndpoints,
      ...soundRecordEndpoints,
      // the window
      ...windowStartEndpoints,
      ...photoViewEndpoints,
      ...pickEndpoints,
      ...folderEndpoints,
      ...settleEndpoints,
    ],
  },
}
