import type { Area } from '../../common/area'
import { sightRights } from '../../common/organisation/sight'
import { rewardPage, rewardEndpoints } from './endpoints'
import { entryEndpoints } from './entries'
import { seedRewards } from './seed'

/** Rewards and penalties. */
export const rewards: Area = {
  name: 'rewards',
  seeds: { rewards: seedRewards },
  menu: [
    {
      directory: '薪资',
      name: '奖罚管理',
      url: rewardPage,
      roles: 'everybody',
      buttons: { ...sightRights, seeDelete: { name: '删除', roles: ['财务'] } },
    },
  ],
  endpoints: { erpApi: [...rewardEndpoints, ...entryEndpoints] },
}
