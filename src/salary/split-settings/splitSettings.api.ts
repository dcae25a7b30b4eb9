import { erpApi } from '@/common/apis'
import { sharePosts } from '@/common/posts'
import { splitTypes } from '@facts/codes'

type Rate = string | number | null

export interface PostRate {
  clerkType?: number | ''
  rate?: Rate
}

/** How one kind of income is split: by posts, or between the main person and the others. 1 is on. */
export interface SplitSetting {
  /** None before its first save. */
  id?: number
  type: number
  status: number
  /** Of packages with several rounds: 0 by the ratios, 1 evenly. */
  beforeType?: number
  masterRate?: Rate
  slaveRate?: Rate
  settingItems?: PostRate[] | null
}

export const loadSplitSettings = () => erpApi.post<SplitSetting[] | null>('/achievement/getAchievementSetting')

export const saveSplitSettings = (settings: SplitSetting[]) =>
  erpApi.post('achievement/updateAchievementSettings', settings)

interface SplitKind {
  type: number
  title: string
  switchText: string
  note?: string
  /** The posts that earn from it, in the order in which they are offered. */
  posts?: number[]
  /** Said where a row has no post. */
  missing?: string
  /** As many rows as it may have. */
  most?: number
  rates?: Partial<Record<'masterRate' | 'slaveRate', string>>
}

const { early, late, service, otherIncome, cardOpening, recharge } = splitTypes
const posts = sharePosts.codes
const allButService = [
  posts.taker,
  posts.secondTaker,
  posts.photographer,
  posts.secondPhotographer,
  posts.photoAssistant,
  posts.dresser,
  posts.secondDresser,
  posts.dresserAssistant,
  posts.guidance,
  posts.secondGuidance,
  posts.guidanceAssistant,
  posts.beginner,
  posts.selector,
  posts.secondSelector,
  posts.refiner,
  posts.lookRefiner,
  posts.designer,
  posts.lookDesigner,
]
const byPosts = '开启业绩分配比例'
const byPeople = '开启业绩分配'

/** As the page shows them. */
export const splitKinds: SplitKind[] = [
  {
    type: early,
    title: '前期业绩设置',
    note: '开启后，所选岗位的工作完成后才会分配前期业绩，例如：订单拍摄完成后，才会给摄影师分配前期业绩',
    switchText: byPosts,
    posts: allButService,
    missing: '前期业绩设置有数据为空',
  },
  {
    type: late,
    title: '后期业绩设置',
    note: '开启后，所选岗位的工作完成后才会分配后期业绩，例如：订单精修完成后，才会给精修师分配后期业绩',
    switchText: byPeople,
    posts: allButService,
    missing: '后期业绩设置有数据为空',
  },
  {
    type: service,
    title: '服务订单业绩设置',
    switchText: byPosts,
    posts: [posts.taker, posts.secondTaker, posts.service],
    missing: '服务业绩设置有数据为空',
    most: 3,
  },
  {
    type: otherIncome,
    title: '其他收入业绩设置',
    switchText: byPeople,
    rates: { masterRate: '收款人/录单人比例（%）' },
  },
  {
    type: cardOpening,
    title: '会员开卡业绩设置',
    switchText: byPeople,
    rates: { masterRate: '主门市比例（%）', slaveRate: '副门市比例（%）' },
  },
  { type: recharge, title: '会员充值业绩设置', switchText: byPeople, rates: { masterRate: '所属门市比例（%）' } },
]
/** The service wants them in this order. */
export const sentOrder = [service, early, late, cardOpening, recharge, otherIncome]
