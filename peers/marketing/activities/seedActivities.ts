import { activityKinds } from '../../../facts/marketing'
import { photoStages } from '../../../facts/photos'
import { blankActivity, invitesFriends, type Activity } from '../../common/marketing/activities'
import { keyOf, type RoundKey } from '../../common/orders/records'
import type { RoleName } from '../../common/organisation/defaultRoles'
import { mediaOf } from '../../common/stages/photoFigures'
import { colleague, pastMoment } from '../../customers/demoPeople'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { dayAfter } from '../../kernel/days'
import type { Fields, Services } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { photoRow } from '../../stages/mediaRows'

const { groupBuy, enrolment, pictures, flashSale, preview, invitation, film, album, paidInvitation } = activityKinds

/** From a day to a day, counted from today, and who made it. */
type Line = [type: number, title: string, motif: Motif, from: number, to: number, role: RoleName, more?: Fields]

/** So many friends for these goods, by their names. */
type Tier = [friends: number, ...goods: string[]]

const goods: [name: string, motif: Motif, count: number][] = [
  ['亲子帆布袋', 'clothes', 200],
  ['胡桃木相框', 'frame', 60],
  ['水晶摆台', 'crystal', 20],
  ['气球礼包', 'gift', 5],
]

function addGoods({ collection }: Studio, storeId: number) {
  for (const [name, motif, productCount] of goods) {
    collection('rewardGoods').insert({
      storeId,
      originStoreId: storeId,
      name,
      url: picture(motif, name),
      productCount,
      createDate: pastMoment(-200, '10:20'),
    })
  }
}

const questions = [
  { columnType: 0, columnName: '姓名', labelName: '姓名', readonly: true, label: '', des: '' },
  {
    columnType: 0,
    columnName: '手机号码',
    labelName: '手机号码',
    readonly: true,
    label: '',
    des: '手机号码不可修改内容',
  },
  { columnType: 1, columnName: '宝宝性别', labelName: '宝宝性别', optionOne: '男', optionTwo: '女', readonly: true },
]

function orderForm({ collection }: Studio, storeId: number, title: string, motif: Motif): Fields {
  const { name: storeName, address: storePrive, phone } = collection('stores').find(storeId)!
  const storePhone = phone.replaceAll('-', '')
  return {
    bannerUrl: [picture(motif, title), picture('scene', '影棚一角')],
    activityPagePrice: '999',
    activityPrice: '199',
    sharePrice: '20',
    payPrice: '0',
    payType: '1',
    shareText: '和朋友一起参加，越多人越优惠',
    activityPageNum: '36',
    activityPageBrowse: '1280',
    isShow: 1,
    isRedPacket: 1,
    isOtherTuan: 1,
    activityStoreEntities: [{ storeName, storePrive, storePhone }],
    activityRuleEntity: [
      { activityMinNum: '3', activityPrice: '599' },
      { activityMinNum: '5', activityPrice: '499' },
    ],
    activityColumnEntities: questions,
    activityText: '<p>到店出示核销码即可使用，请提前三天预约拍摄时间。</p>',
  }
}

function invitationForm({ collection }: Studio, storeId: number, title: string, motif: Motif, tiers: Tier[]): Fields {
  const { name: storeName, address: storeAddress, phone } = collection('stores').find(storeId)!
  const storePhone = phone.replaceAll('-', '')
  const idOf = (name: string) => collection('rewardGoods').where({ storeId, name })[0]!.id
  return {
    storeName,
    storeAddress,
    storePhone,
    originUrl: picture(motif, title),
    backgroundColor: '#F85F2E',
    bannerInfos: [picture(motif, title), picture('scene', '影棚一角')].map((bannerUrl) => ({
      bannerUrl,
      originImgUrl: '',
    })),
    friendRightsList: tiers.map(([friends, ...names]) => ({
      inviterPersonNum: String(friends),
      productIds: names.map(idOf).join(),
    })),
    mergeRight: '1',
    rightsUrl: picture('gift', '阶梯好礼'),
    isShow: '1',
  }
}

export function addActivity(
  studio: Studio,
  storeId: number,
  [activityType, title, motif, from, to, role, more = {}]: Line,
  tiers: Tier[] = [],
) {
  const { fields, ...form } = more as Fields & { fields?: Partial<Activity> }
  const make = invitesFriends(activityType) ? invitationForm : orderForm
  return studio.collection('activities').insert({
    ...blankActivity,
    storeId,
    activityType,
    shareTitle: title,
    shareIco: picture(motif, title),
    activityStime: `${dayAfter(from)} 00:00:00`,
    activityEtime: `${dayAfter(to)} 23:59:59`,
    createrId: colleague(studio, storeId, role).clerkId,
    createTime: pastMoment(Math.min(from, 0) - 1, '15:30'),
    deletedAt: '',
    ...fields,
    form: { ...make(studio, storeId, title, motif, tiers), ...form },
  })
}

/** The rounds of a store whose photos of a stage are in the cloud. */
function roundsInCloud({ collection }: Studio, storeId: number, status: number) {
  const photos = collection('photos').where({ status, inCloud: true, isRemoved: false })
  const keys = new Map(photos.map((photo) => [`${photo.orderId} ${photo.growNum}`, keyOf(photo)]))
  return [...keys.values()].filter(({ orderId }) => collection('orders').find(orderId)?.storeId === storeId)
}

/** What a preview or an album has of its round. */
function partsOfRound(studio: Studio, round: RoundKey, stage: number): Fields & { fields: Partial<Activity> } {
  const { collection } = studio
  const order = collection('orders').find(round.orderId)!
  const asker = {
    collection,
    store: collection('stores').find(order.storeId)!,
    services: { imageServer: '' } as Services,
  }
  const photos = mediaOf(studio, round, stage).photos.filter(({ inCloud }) => inCloud)
  const rows = photos.slice(0, 5).map((photo) => photoRow(asker, photo))
  return {
    bannerInfos: rows.map(({ thumbnailUrl: bannerUrl, imgUrl: originImgUrl }) => ({ bannerUrl, originImgUrl })),
    activityDescription: '赚福利',
    activityStyle: 1,
    allowSave: 1,
    seryId: order.seryId,
    originUrl: rows[0]?.thumbnailUrl,
    luckBagRightsUrl: [picture('gift', '福袋')],
    backgroundColor: '#78ECE0',
    fields: {
      userPhone: collection('customers').find(order.customerId)!.mobile,
      preOrderId: round.orderId,
      preGrowNum: round.growNum,
      shareIco: rows[0]?.thumbnailUrl ?? '',
    },
  }
}

/** What the demo's activities are there for: the seeds of what happened in them, and tests, ask for them by these names. */
export const demoActivities = {
  invitation: '呼朋唤友：三人成团送相框',
  paidInvitation: '9.9 元抢周岁体验名额',
  pastInvitation: '呼朋唤友送气球',
  film: '糖糖的百天花絮抢先看',
  preview: '宝贝的成长照先睹为快',
  album: '一册两本：把今天装进相册',
  groupBuy: '周岁抓周体验日',
  toCome: '新年全家福报名',
  pictures: '客片欣赏：慢下来的时光',
  flashSale: '满月照限时秒杀',
} as const

export const demoActivity = ({ collection }: Pick<Studio, 'collection'>, name: keyof typeof demoActivities) =>
  collection('activities').where({ storeId: 1, shareTitle: demoActivities[name] })[0]!

export function seedActivities(studio: Studio) {
  for (const storeId of [1, 2]) addGoods(studio, storeId)
  const add = (
    name: keyof typeof demoActivities,
    type: number,
    ...[motif, from, to, role, more, tiers]: [...DropTwo<Line>, Tier[]?]
  ) => addActivity(studio, 1, [type, demoActivities[name], motif, from, to, role, more], tiers)
  const shown = { fields: { isShow1: '1' } }
  const steps: Tier[] = [
    [3, '亲子帆布袋'],
    [5, '胡桃木相框', '水晶摆台'],
  ]

  add('pictures', pictures, 'family', -210, -180, '网销', { goodsNum: '50', shareRights: picture('gift', '分享有礼') })
  add('pastInvitation', invitation, 'gift', -150, -120, '店长', {}, [
    [3, '气球礼包'],
    [10, '水晶摆台'],
  ])
  add('flashSale', flashSale, 'child', -45, -38, '网销', {
    payPrice: '199',
    astrictNum: '30',
    buyNum: 12,
  })
  for (const [title, type] of [
    ['双十一预热', groupBuy],
    ['测试活动', invitation],
  ] as const) {
    addActivity(
      studio,
      1,
      [type, title, 'scene', -52, -46, '网销', { fields: { deletedAt: pastMoment(-30, '18:10') } }],
      steps,
    )
  }
  const [seen] = roundsInCloud(studio, 1, photoStages.select)
  if (seen) {
    const parts = partsOfRound(studio, seen, photoStages.select)
    add('preview', preview, 'child', -10, 20, '门市', parts, steps)
  }
  const [bound] = roundsInCloud(studio, 1, photoStages.designer)
  if (bound) {
    const parts = partsOfRound(studio, bound, photoStages.designer)
    const first = picture('album', '封面')
    const last = picture('album', '封底')
    const ends = { firstImageUrl: first, firstOriginImageUrl: first, lastImageUrl: last, lastOriginImageUrl: last }
    add('album', album, 'album', -9, 21, '门市', { ...parts, ...ends, backgroundColor: '#73D2F7' })
  }
  add('film', film, 'camera', -6, 24, '门市', {
    bannerInfos: [{ bannerUrl: demoFilm, originImgUrl: '' }],
    allowSave: 1,
    backgroundColor: '#78ECE0',
    luckBagRightsUrl: [picture('gift', '福袋'), picture('print', '照片券')],
    fields: { userPhone: studio.collection('customers').where({ storeId: 1 })[0]!.mobile },
  })
  add('groupBuy', groupBuy, 'gift', -8, 12, '网销', shown)
  add('paidInvitation', paidInvitation, 'child', -12, 5, '店长', { payPrice: '9.9' }, steps)
  add('invitation', invitation, 'frame', -20, 10, '网销', shown, steps)
  const bannerUrl = [picture('family', demoActivities.toCome)]
  add('toCome', enrolment, 'family', 3, 20, '前台', { payPrice: '0', payType: 0, bannerUrl })

  addActivity(studio, 2, [groupBuy, '旅拍早鸟价', 'couple', -15, 9, '网销', shown])
  addActivity(studio, 2, [invitation, '闺蜜同行礼', 'couple', -5, 25, '店长'], [[2, '亲子帆布袋']])
}
type DropTwo<T extends unknown[]> = T extends [unknown, unknown, ...infer Rest] ? Rest : never
