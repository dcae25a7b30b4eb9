import { blankBaby, type StoredCustomer } from '../common/customers/customer'
import type { RoleName } from '../common/organisation/defaultRoles'
import { staffAtWork } from '../common/organisation/presence'
import { dayAfter } from '../kernel/days'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { addCustomer } from './addCustomer'
import { crmDictTypes, ownChannel } from './choices'

const surnames = '赵钱孙李周吴郑王冯陈褚卫蒋沈杨朱尤何吕施张孔严华金魏陶姜戚邹'
const women = ['雨欣', '诗涵', '梦琪', '静雯', '晓月', '佳怡', '思颖', '雅婷', '可心', '若彤', '慧琳', '文君', '丽娜']
const men = ['浩然', '子墨', '俊杰', '宇航', '博文', '志远', '天佑', '家豪', '承泽', '立新', '建平']
const children = [
  '糖糖',
  '乐乐',
  '果果',
  '豆豆',
  '安安',
  '小满',
  '年年',
  '朵朵',
  '米粒',
  '团团',
  '悠悠',
  '汤圆',
  '星星',
  '可乐',
]
const streets = ['延安路', '庆春路', '凤起路', '体育场路', '文三路', '解放路', '中山北路']

/** One of a list, by a number that counts up. */
export const inTurn = <T>(list: ArrayLike<T>, turn: number) => list[turn % list.length]!

/** A name for somebody, another one with each turn. */
export const personName = (turn: number) => inTurn(surnames, turn * 7) + inTurn(turn % 3 ? women : men, turn)

export const momentAt = (days: number, clock: string) => `${dayAfter(days)} ${clock}:00`

/** A moment that has passed, also where the studio begins early on its day. */
export const pastMoment = (days: number, clock: string) => [momentAt(days, clock), minutesAgo(0)].toSorted()[0]!

/** Somebody of a store with this role, in turn; in a small store its manager does everything. */
export function colleague({ collection }: Studio, storeId: number, role: RoleName, turn = 0) {
  const staff = staffAtWork({ collection }, { storeId })
  const holders = staff.filter(({ roleIds }) => roleIds.some((id) => collection('roles').find(id)?.name === role))
  const { id, name } = holders.length ? inTurn(holders, turn) : staff[0]!
  return { clerkId: id, clerkName: name, storeId }
}

/** Adds a believable customer who is after this kind of service; `turn` makes each another one. */
export function addDemoCustomer(
  studio: Studio,
  storeId: number,
  turn: number,
  kind: number,
  fields: Partial<StoredCustomer>,
) {
  const { collection } = studio
  const shotTypes = collection('crmDicts').where({ storeId, type: crmDictTypes.shotType })
  const channels = collection('channels')
    .where({ storeId, channelType: ownChannel })
    .filter(({ parentId }) => parentId)
  const channel = inTurn(channels, turn * 5)
  const phone = (start: string) => start + String(20_000_000 + turn * 1_237).slice(-8)
  const baby = {
    ...blankBaby,
    babyName: inTurn(children, turn),
    babySex: (turn % 2) + 1,
    babyBirthday: dayAfter(kind === 5 ? -25 : -90 - ((turn * 53) % 1200)),
  }
  const sibling = { ...baby, babyName: inTurn(children, turn + 5), babyBirthday: dayAfter(-1700 - (turn % 200)) }
  return addCustomer(studio, {
    storeId,
    name: inTurn(surnames, turn * 7) + inTurn(women, turn),
    mobile: phone('137'),
    wechatNumber: turn % 3 ? `wx_${phone('').slice(-6)}` : '',
    birthday: `${1988 + (turn % 11)}-${String((turn % 12) + 1).padStart(2, '0')}-${10 + (turn % 18)}`,
    ...(turn % 4 !== 3 && {
      spouseName: inTurn(surnames, turn * 11 + 3) + inTurn(men, turn),
      spousePhone: phone('158'),
    }),
    province: '330000',
    city: '330100',
    country: inTurn(['330106', '330110'], turn),
    address: `${inTurn(streets, turn)} ${((turn * 17) % 300) + 1} 号`,
    customerBabyList: [0, 5, 6, 7].includes(kind) ? [baby, ...(turn % 7 ? [] : [sibling])] : [],
    ...(kind === 1 && { marryDate: dayAfter(60 + ((turn * 13) % 200)) }),
    ...(kind === 2 && { isPregnancy: 1, expectedDay: dayAfter(30 + ((turn * 7) % 90)) }),
    shotType: (shotTypes.find(({ serviceType }) => serviceType === kind) ?? shotTypes[0]!).id,
    intentionDegree: (turn % 4) + 1,
    level: inTurn(collection('crmDicts').where({ storeId, type: crmDictTypes.level }), turn).id,
    budget: turn % 3 === 1 ? '' : (kind === 1 ? 5000 : 1000) + (turn % 5) * 500,
    channelId: channel.id,
    ...(channel.channelName === '老客转介绍' && {
      promoterName: inTurn(surnames, turn) + inTurn(women, turn + 4),
      promoterPhone: phone('186'),
    }),
    siteId: collection('crmDicts').where({ storeId, type: crmDictTypes.site })[0]!.id,
    exploiterId: colleague(studio, storeId, inTurn(['网销', '前台'] as const, turn), turn).clerkId,
    ...fields,
  })
}
