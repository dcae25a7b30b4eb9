import type { Area } from '../common/area'
import { customerColumnEndpoints } from './customerColumns'
import { columnEndpoints } from './orderColumns'
import { pageSizeEndpoints } from './pageSizes'

/** How each user wants the lists of all areas: columns and rows a page. */
export const lists: Area = {
  name: 'lists',
  endpoints: { erpApi: [...columnEndpoints, ...pageSizeEndpoints], crmApi: customerColumnEndpoints },
}
