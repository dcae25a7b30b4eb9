import type { Area } from '../kernel/area'

export const delivery: Area = {
  name: 'delivery',
}
