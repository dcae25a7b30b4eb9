import { sessionEndpoints } from './session'
import { staffEndpoints } from './staff'

export const storeApi = [...sessionEndpoints, ...staffEndpoints]
