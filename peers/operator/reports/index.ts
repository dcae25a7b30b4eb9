import type { Area } from '../../common/area'

/** Dashboard and reports over all stores. */
export const operatorReports: Area = {
  name: 'operatorReports',
}
