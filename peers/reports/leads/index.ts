import type { Area } from '../../common/area'

/** Where customers come from, and where they are lost. */
export const leadReports: Area = {
  name: 'leadReports',
}
