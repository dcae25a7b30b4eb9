import { operatorDashboard } from './dashboard'
import { miniPrograms } from './mini-programs'
import { registers } from './registers'
import { operatorReports } from './reports'
import { franchiseStores } from './stores'

/** The operator's console. */
export const operator = [operatorDashboard, franchiseStores, miniPrograms, operatorReports, registers]
