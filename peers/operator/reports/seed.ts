import { dictTypes } from '../../catalogue/records'
import { operatorStoreId } from '../../common/organisation/records'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { franchiseStores } from '../stores/franchiseStores'

const sources = ['百度推广', '抖音推广', '喜马拉雅', '转介绍']

export function seedStoreProfiles(studio: Studio) {
  const { collection } = studio
  for (const [turn, { id: storeId }] of franchiseStores(studio).entries()) {
    const hasRecords = collection('orders').where({ storeId }).length > 0
    collection('storeProfiles').insert({
      storeId,
      sourceType: sources[turn % sources.length]!,
      size: hasRecords ? 0 : 2 + ((turn * 7) % 5),
    })
  }
}

/** How a store was reached, and what came of it, for those who serve it and for those who sell to it. */
const choices = {
  6: ['电话', '微信', '上门拜访', '远程协助'],
  31: ['使用正常', '已安排培训', '问题待解决', '无人接听'],
  30: ['意向明确', '继续跟进', '暂无需求', '无人接听'],
  [dictTypes.storeLabel]: ['重点客户', '续费意向', '需要培训', '多店连锁'],
}

const remarks = ['店长对新版排期很满意', '希望下周安排一次选片培训', '想了解营销活动怎么做', '']

export function seedFollowUps(studio: Studio) {
  const { collection } = studio
  const ids = new Map(
    Object.entries(choices).map(([dictType, values]) => [
      dictType,
      values.map(
        (value) => collection('dictEntries').insert({ storeId: operatorStoreId, dictType, value, parentId: 0 }).id,
      ),
    ]),
  )
  const pick = (dictType: string, turn: number) => ids.get(dictType)![turn % 4]!
  for (const [turn, { storeId, serviceUserId, saleUserId }] of collection('storeServices').all().entries()) {
    if (turn % 3 === 0) {
      const labelId = pick(dictTypes.storeLabel, turn)
      collection('storeLabels').insert({ storeId, labelId, labelValue: collection('dictEntries').find(labelId)!.value })
    }
    for (let ago = turn % 3; ago > 0; ago--) {
      const isService = (turn + ago) % 2 > 0
      collection('storeVisits').insert({
        storeId,
        clerkId: isService ? serviceUserId : saleUserId,
        time: minutesAgo((ago * 9 + turn) * 1440 + turn * 13),
        methodId: pick('6', turn + ago),
        resultId: pick(isService ? '31' : '30', turn),
        remark: remarks[(turn + ago) % remarks.length]!,
      })
    }
  }
}
