import type { Area } from '../common/area'
import { resultEndpoints } from '../stages/applyResult'
import { seedRepairs } from '../stages/repairs'
import { seedImageServers, seedPhotos, seedTasks } from '../stages/seed'
import { cloudStateEndpoints, pushEndpoints } from './cloud'
import { cloudExportEndpoints, exportEndpoints } from './exports'
import { idleImportEndpoints, seedRunningImports } from './idleImports'
import { importEndpoints, importRecordEndpoints } from './imports'
import { taskQueuesPage } from './menu'
import { monitorEndpoints } from './monitor'
import { namesakeEndpoints } from './namesakes'
import { admissionEndpoints, queuedImportEndpoints } from './queuedImports'
import { statusEndpoints, upgradeEndpoints } from './status'
import { syncEndpoints } from './sync'

/**
 * The studio's image server: a computer in the studio's own network. It answers at an address of its own, in plain HTTP,
 * and knows nothing of the rules by which browsers let pages of other origins read an answer. One stand-in serves all
 * stores; records say in which of them a file lies.
 */
export const imageServer: Area = {
  name: 'imageServer',
  seeds: {
    servers: seedImageServers,
    photos: seedPhotos,
    tasks: seedTasks,
    repairs: seedRepairs,
    runningImports: seedRunningImports,
  },
  menu: [taskQueuesPage],
  endpoints: {
    imageServer: [
      ...statusEndpoints,
      ...importEndpoints,
      ...queuedImportEndpoints,
      ...pushEndpoints,
      ...syncEndpoints,
      ...exportEndpoints,
    ],
    erpApi: [
      ...upgradeEndpoints,
      ...resultEndpoints,
      ...monitorEndpoints,
      ...importRecordEndpoints,
      ...namesakeEndpoints,
      ...admissionEndpoints,
      ...idleImportEndpoints,
      ...cloudStateEndpoints,
      ...cloudExportEndpoints,
    ],
  },
}
