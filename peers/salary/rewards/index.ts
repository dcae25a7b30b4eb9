import type { Area } from '../../common/area'

/** Rewards and penalties. */
export const rewards: Area = {
  name: 'rewards',
}
