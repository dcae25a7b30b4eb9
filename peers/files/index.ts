import type { Area } from '../common/area'
import { cloudEndpoints } from './cloudPolicies'
import { mediaEndpoints } from './media'
import { marketingUploads, uploads } from './uploads'

export type * from './records'

export const files: Area = {
  name: 'files',
  endpoints: { storeApi: cloudEndpoints, openPlatform: mediaEndpoints, uploads, marketingUploads },
}
