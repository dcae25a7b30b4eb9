import type { Area } from '../kernel/area'

export const selection: Area = {
  name: 'selection',
}
