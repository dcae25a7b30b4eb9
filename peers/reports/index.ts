import { boards } from './boards'
import { leadReports } from './leads'
import { storeReports } from './stores'

/** How the studio is doing. */
export const reports = [boards, leadReports, storeReports]
