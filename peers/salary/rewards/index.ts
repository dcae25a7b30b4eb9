import type { Area } from '../../common/area'
import { seedRewards } from './seed'

/** Rewards and penalties. */
export const rewards: Area = {
  name: 'rewards',
  seeds: { rewards: seedRewards },
}
