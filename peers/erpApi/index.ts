import { columnEndpoints } from './columns'
import { pageSizeEndpoints } from './pageSizes'

export const erpApi = [...pageSizeEndpoints, ...columnEndpoints]
