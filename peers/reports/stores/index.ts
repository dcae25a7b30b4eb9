import type { Area } from '../../common/area'

/** Stores side by side. */
export const storeReports: Area = {
  name: 'storeReports',
}
