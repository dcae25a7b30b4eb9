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
      ordersAWeek: hasRecords ? 0 : 3 + ((turn * 7) % 11),
    })
  }
}
