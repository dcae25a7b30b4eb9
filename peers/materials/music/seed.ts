import { operatorStoreId } from '../../common/organisation/records'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { takeFromLibrary } from './take'

const tracks: Record<number, Record<string, string[]>> = {
  [operatorStoreId]: {
    温馨: ['摇篮边的月光', '妈妈的口哨', '毛线团', '炉火旁', '一床棉被'],
    欢快: ['跳房子', '气球飞走了', '雨靴进行曲', '糖纸', '滑梯'],
    浪漫: ['初雪', '第一支舞', '海边来信', '纱裙', '黄昏的码头'],
    节日: ['红灯笼', '圣诞小火车', '中秋灯会'],
  },
  1: { 温馨: ['午后的摇篮', '小手拉大手'], 欢快: ['生日快乐', '奔跑吧宝贝', '小恐龙出门'], 节日: ['新年敲门'] },
}
const taken = ['毛线团', '跳房子']

export function seedMusic(studio: Studio) {
  const { collection } = studio
  let number = 0
  for (const [store, categories] of Object.entries(tracks)) {
    const storeId = Number(store)
    for (const [value, names] of Object.entries(categories)) {
      const type = collection('musicCategories').insert({ storeId, value }).id
      for (const bgmName of names) {
        number++
        collection('music').insert({
          storeId,
          bgmName,
          type,
          isLibrary: 0,
          libraryId: 0,
          originStoreId: storeId,
          bgmUrl: `/uploadFile/silence/${60 + 5 * number}`,
          status: bgmName === '新年敲门' ? 0 : 1,
          createTime: minutesAgo((90 - number) * 31 * 60),
        })
      }
    }
  }
  for (const bgmName of taken) takeFromLibrary(studio, 1, collection('music').where({ bgmName })[0]!)
}
