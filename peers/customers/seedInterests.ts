import type { Studio } from '../kernel/records'
import { inTurn, pastMoment } from './demoPeople'

const catalogue: Record<string, Record<string, string[]>> = {
  风格偏好: { 清新: ['森系', '日系'], 复古: ['国风', '港风'], 简约: [] },
  关注点: { 价格: [], 档期: ['只能周末'], 服装: [] },
  客户特点: { 二胎家庭: [], 老客介绍: [], 爱分享: [] },
}

const visits: [behaviorType: number, description: string, content: string][] = [
  [1, '查看了客片', '春日森系亲子'],
  [2, '收藏了套系', '人气精选套系'],
  [3, '进入了微官网', ''],
  [1, '查看了活动', '本月到店有礼'],
]

/** Tags, and what customers looked at on the store's site. */
export function seedInterests({ collection }: Studio) {
  for (const storeId of [1, 2, 3]) {
    const add = (labelName: string, firstClassId = 0, secondClassId = 0) =>
      collection('labels').insert({ storeId, labelType: 1, labelName, firstClassId, secondClassId }).id
    const usual = Object.entries(catalogue).flatMap(([name, below]) => {
      const first = add(name)
      return Object.entries(below).map(([middle, leaves]) => {
        const second = add(middle, first)
        for (const leaf of leaves) add(leaf, first, second)
        return second
      })
    })
    for (const { id: customerId } of collection('customers').where({ storeId })) {
      if (customerId % 2) collection('customerTags').insert({ customerId, labelId: inTurn(usual, customerId) })
      for (let turn = customerId; turn % 4; turn--) {
        const [behaviorType, behaviorDescription, contentName] = inTurn(visits, turn)
        collection('browsings').insert({
          customerId,
          time: pastMoment(-1 - (turn % 2), `2${turn % 3}:${10 + (turn % 45)}`),
          behaviorType,
          behaviorDescription,
          contentName,
          browDuration: 20 + ((turn * 37) % 160),
          interestingness: 45 + ((turn * 13) % 50),
        })
      }
    }
  }
}
