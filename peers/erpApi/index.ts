import { pageSizeEndpoints } from './pageSizes'

export const erpApi = [...pageSizeEndpoints]
