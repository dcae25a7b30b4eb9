import type { Studio } from '../../kernel/records'

const everyStore = 0
const inside = '内景'
const outside = '外景'

type SpotLine = [scenicName: string, level: number]
interface DemoCategory {
  storeId: number
  scenicType: string
  type: string
  /** By store. */
  spots: Record<number, SpotLine[]>
}

const demoCategories: DemoCategory[] = [
  {
    storeId: everyStore,
    scenicType: '棚内实景',
    type: inside,
    spots: {
      1: [
        ['云朵摇篮', 1],
        ['奶油客厅', 1],
        ['中式书房', 2],
        ['纯色棚', 1],
        ['复古糖果铺', 2],
      ],
      2: [['韩式影棚', 1]],
    },
  },
  {
    storeId: everyStore,
    scenicType: '外景',
    type: outside,
    spots: {
      1: [
        ['草坪外景', 2],
        ['城市街拍', 2],
        ['湖滨栈道', 2],
        ['海边露营', 3],
      ],
      2: [['城市天台', 3]],
    },
  },
  {
    storeId: 1,
    scenicType: '主题场景',
    type: inside,
    spots: {
      1: [
        ['星空帐篷', 2],
        ['森林小屋', 2],
        ['恐龙乐园', 2],
        ['城堡花园', 3],
      ],
    },
  },
  { storeId: 1, scenicType: '上门拍摄', type: inside, spots: { 1: [['宝宝家中', 1]] } },
  // set up for the season, still without spots
  { storeId: 1, scenicType: '节日限定', type: inside, spots: {} },
  {
    storeId: 2,
    scenicType: '拍摄基地',
    type: outside,
    spots: {
      2: [
        ['白色教堂', 2],
        ['森林草坪', 2],
        ['中式庭院', 2],
      ],
    },
  },
  { storeId: 2, scenicType: '旅拍', type: outside, spots: { 2: [['海边日落', 4]] } },
]

export function seedSpots({ collection }: Studio) {
  for (const { spots, type, ...category } of demoCategories) {
    const { id: scenicTypeId } = collection('spotCategories').insert(category)
    for (const [storeId, lines] of Object.entries(spots)) {
      for (const [scenicName, level] of lines) {
        collection('spots').insert({
          storeId: Number(storeId),
          scenicName,
          scenicTypeId,
          type,
          level: String(level),
        })
      }
    }
  }
}
