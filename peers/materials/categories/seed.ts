import { categoryTypes } from '../../../facts/content'
import { picture, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { ContentCategory } from './records'

type Line = [name: string, motif: Motif, below?: string[]]
const lines: Record<keyof typeof categoryTypes, Line[]> = {
  article: [
    ['拍摄攻略', 'camera'],
    ['育儿知识', 'child'],
    ['门店故事', 'frame'],
  ],
  poster: [
    ['节日海报', 'gift', ['春节', '六一儿童节', '七夕', '中秋']],
    ['活动海报', 'print', ['周年庆', '新店开业']],
    ['早安晚安', 'scene'],
  ],
  video: [
    ['拍摄花絮', 'camera'],
    ['客片视频', 'family'],
    ['品牌宣传', 'album'],
  ],
  imageText: [
    ['宝宝照', 'child'],
    ['婚纱照', 'couple'],
    ['全家福', 'family'],
  ],
}

export function seedCategories({ collection }: Studio) {
  let sort = 0
  for (const [kind, categories] of Object.entries(lines) as [keyof typeof categoryTypes, Line[]][]) {
    const add = (categoryName: string, motif: Motif, parentId = 0): Readonly<ContentCategory> =>
      collection('contentCategories').insert({
        parentId,
        categoryName,
        categoryType: categoryTypes[kind],
        iconUrl: kind === 'article' ? '' : picture(motif, categoryName),
        iconActivateUrl: kind === 'article' ? '' : picture(motif, `${categoryName}·选中`),
        sort: ++sort,
        createTime: minutesAgo((180 - sort) * 1440),
      })
    for (const [name, motif, below = []] of categories) {
      const { id } = add(name, motif)
      for (const child of below) add(child, motif, id)
    }
  }
}
