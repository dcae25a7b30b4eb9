import type { Area } from '../common/area'
import { crmColumnEndpoints } from './crmColumns'
import { erpColumnEndpoints } from './erpColumns'
import { pageSizeEndpoints } from './pageSizes'

/** How each user wants the lists of all areas: columns and rows a page. */
export const lists: Area = {
  name: 'lists',
  endpoints: { erpApi: [...erpColumnEndpoints, ...pageSizeEndpoints], crmApi: crmColumnEndpoints },
}
