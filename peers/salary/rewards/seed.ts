import { costType } from '../../../facts/codes'
import { executeWays, rewardTypes } from '../../../facts/salary'
import type { RoleName } from '../../common/organisation/defaultRoles'
import type { Reward } from '../../common/salary/rewards'
import { colleague } from '../../customers/demoPeople'
import { picture } from '../../demo-files'
import { dayAfter, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'

const { reward, penalty } = rewardTypes
const dicts = {
  [reward]: ['顾客好评', '全勤奖', '加挑冠军', '转介绍奖励'],
  [penalty]: ['迟到早退', '顾客投诉', '照片漏修', '损坏道具'],
  [costType]: ['门店运营费', '员工激励基金', '部门活动经费'],
}

interface Case extends Partial<Reward> {
  role: RoleName
  cost: string
  /** Days before the first of this month; today without them. */
  before?: number
}
const cases: Case[] = [
  { role: '摄影师', type: reward, reasonName: '顾客好评', amount: 200, cost: '员工激励基金', before: 16 },
  { role: '摄影师', type: penalty, reasonName: '迟到早退', amount: 50, cost: '门店运营费', before: 9 },
  { role: '选片师', type: reward, reasonName: '加挑冠军', amount: 500, cost: '员工激励基金', before: 2 },
  {
    role: '精修师',
    type: penalty,
    reasonName: '照片漏修',
    amount: 80,
    cost: '门店运营费',
    before: 5,
    remark: '两张入册照片没有修，顾客看版时发现',
    imgUrlList: ['漏修第一张', '漏修第二张'].map((name) => picture('child', name)),
  },
  {
    role: '门市',
    type: reward,
    reasonName: '转介绍奖励',
    amount: 100,
    cost: '部门活动经费',
    executeWay: executeWays.cash,
    remark: '晨会上发放',
  },
  { role: '化妆师', type: reward, reasonName: '顾客好评', amount: 66.6, cost: '员工激励基金' },
]

/** In each store some of last month and some of today. */
export function seedRewards(studio: Studio) {
  const { collection } = studio
  const firstOfMonth = `${today().slice(0, 8)}01`
  for (const { id: storeId } of collection('stores').all()) {
    for (const [type, names] of Object.entries(dicts)) {
      for (const name of names) collection('rewardDicts').insert({ storeId, type: Number(type), name })
    }
    const idOf = (type: number, name: string) => collection('rewardDicts').where({ storeId, type, name })[0]!.id
    const manager = colleague(studio, storeId, '店长')
    for (const { role, cost, before, ...fields } of cases) {
      const { clerkId, clerkName } = colleague(studio, storeId, role)
      const { type = reward, reasonName = '' } = fields
      const executeTime = before ? dayAfter(-before, firstOfMonth) : today()
      collection('rewards').insert({
        storeId,
        relatedEmployeeId: clerkId,
        relatedEmployeeName: clerkName,
        deptId: collection('clerks').find(clerkId)!.departmentId,
        type,
        reason: idOf(type, reasonName),
        reasonName,
        amount: 0,
        executeWay: executeWays.withSalary,
        executeTime,
        executeUserId: manager.clerkId,
        executeUserName: manager.clerkName,
        costBelong: idOf(costType, cost),
        costBelongName: cost,
        remark: '',
        imgUrlList: [],
        createTime: `${executeTime} 09:00:00`,
        ...fields,
      })
    }
  }
}
