import { sessionEndpoints } from './session'

export const storeApi = [...sessionEndpoints]
