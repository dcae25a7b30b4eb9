import type { Area } from '../kernel/area'
import { financeMenu } from './menu'

export const finance: Area = {
  name: 'finance',
  menu: financeMenu,
}
