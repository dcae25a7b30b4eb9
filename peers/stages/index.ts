import type { Area } from '../kernel/area'
import { stageColumns } from './columns'
import { stageListsMenu } from './menu'
import { remarkEndpoints } from './remarks'

export const stages: Area = {
  name: 'stages',
  menu: stageListsMenu,
  columns: { erpApi: stageColumns },
  endpoints: { erpApi: [...remarkEndpoints] },
}
