import type { Area } from '../../common/area'

/** The franchise stores, their groups and settings. */
export const franchiseStores: Area = {
  name: 'franchiseStores',
}
