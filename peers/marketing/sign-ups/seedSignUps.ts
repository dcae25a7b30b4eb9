import { activityStates, salesStates, signUpStates } from '../../../facts/marketing'
import { activityStatusOf, invitesFriends, type Activity } from '../../common/marketing/activities'
import { giveRewards, newCode } from '../../common/marketing/giveRewards'
import { blankSignUp, type SignUp } from '../../common/marketing/signUps'
import { colleague, inTurn, pastMoment } from '../../customers/demoPeople'
import { setTarget } from '../../customers/targets/seed'
import { dayAfter, dayOf, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { addActivity, demoActivity } from '../activities/seedActivities'

const surnames = '沈赵金姚卢傅钟丁毛江范高'
const names = [
  '梦瑶',
  '雨晴',
  '可儿',
  '思琪',
  '欣然',
  '诗雅',
  '文静',
  '晓彤',
  '若曦',
  '佳宜',
  '语嫣',
  '静怡',
  '安琪',
  '子萱',
]
const { waiting, valid, invalid } = signUpStates

/** Signs people up for an activity, one after another from some days ago on. */
function signUpsOf(studio: Studio, activity: Readonly<Activity>, daysAgo: number) {
  const { id: activityId, storeId, activityType } = activity
  const isOrder = !invitesFriends(activityType)
  let count = 0
  return function add(fields: Partial<SignUp> = {}): Readonly<SignUp> {
    const turn = studio.collection('signUps').all().length
    const clerkId = colleague(studio, storeId, inTurn(['网销', '门市', '前台'], turn), turn).clerkId
    const name = inTurn(surnames, turn * 5) + inTurn(names, turn)
    const phone = `135${String(60_000_000 + turn * 2_317).slice(-8)}`
    const signUp = studio.collection('signUps').insert({
      ...blankSignUp,
      storeId,
      activityId,
      name,
      phone,
      clerkId,
      auditStatus: valid,
      salesNum: isOrder ? newCode(studio) : '',
      createTime: pastMoment(Math.min(0, Math.floor(count / 2) - daysAgo), `${10 + (count % 9)}:${12 + (turn % 45)}`),
      ...(isOrder && {
        entries: [
          { columnName: '姓名', columnText: fields.name ?? name },
          { columnName: '手机号码', columnText: fields.phone ?? phone },
          { columnName: '宝宝性别', columnText: inTurn(['男', '女'], turn) },
        ],
      }),
      ...fields,
    })
    count++
    giveRewards(studio, signUp)
    return signUp
  }
}

function addVisits(studio: Studio, activity: Readonly<Activity>) {
  if (activityStatusOf(activity) === activityStates.toCome) return
  const last = [dayOf(activity.activityEtime), today()].toSorted()[0]!
  for (let day = 0; day < 12; day++) {
    const date = dayAfter(-day, last)
    if (date < dayOf(activity.activityStime)) return
    for (const [turn, role] of (['网销', '门市', '前台'] as const).entries()) {
      const { clerkId } = colleague(studio, activity.storeId, role, day)
      const visits = 6 + ((activity.id * 13 + day * 7 + turn * 11) % 37)
      const shares = Math.floor(visits / 6)
      studio.collection('activityVisits').insert({ activityId: activity.id, clerkId, date, visits, shares })
    }
  }
}

/** What the stores of the demo that nobody looks into do: they sell a voucher, to so many people until now. */
export function sellVouchers(studio: Studio, storeId: number, people: number) {
  const activity = addActivity(studio, storeId, [1, '周年庆拼团', 'gift', -10, 12, '网销'])
  addVisits(studio, activity)
  const buy = signUpsOf(studio, activity, Math.ceil(people / 2) - 1)
  for (let count = 0; count < people; count++) buy({ money: 199 })
}

/** Hands over what these have earned. */
function handOver(
  { collection }: Studio,
  { id: signUpId, storeId }: Readonly<SignUp>,
  daysAgo: number,
  most = Infinity,
) {
  const { clerkId } = colleague({ collection }, storeId, '前台')
  for (const { id } of collection('rewardClaims').where({ signUpId }).slice(0, most))
    collection('rewardClaims').patch(id, { clerkId, receiveTime: pastMoment(-daysAgo, '16:40') })
}

export function seedSignUps(studio: Studio) {
  const { collection } = studio
  for (const activity of collection('activities').all()) addVisits(studio, activity)

  const invite = signUpsOf(studio, demoActivity(studio, 'invitation'), 10)
  function inviterOf(friends: number, add = invite) {
    const inviter = add()
    for (let count = 0; count < friends; count++) add({ inviterId: inviter.id, clerkId: inviter.clerkId })
    return inviter
  }
  // one friend short of a tier, who waits for the audit; one has a gift to fetch; one has fetched the first of three
  const short = inviterOf(2)
  invite({ inviterId: short.id, clerkId: short.clerkId, auditStatus: waiting })
  inviterOf(3)
  handOver(studio, inviterOf(5), 2, 1)
  // those whom the store has as customers by now
  const won = collection('customers').where({ storeId: 1, firstStatusCode: 'FOLLOW' }).slice(0, 5)
  for (const { id, name, mobile: phone, exploiterId: clerkId } of won)
    collection('customers').patch(id, { activityOrderId: invite({ name, phone, clerkId }).id })
  invite({ auditStatus: invalid, note: '同行' })
  invite({ auditStatus: waiting })

  const paid = signUpsOf(studio, demoActivity(studio, 'paidInvitation'), 9)
  const first = paid({ money: 9.9 })
  paid({ money: 9.9, salesStatus: salesStates.redeemed, note: '已到店体验' })
  paid({ money: 9.9, inviterId: first.id, clerkId: first.clerkId })

  // four of five gifts are gone
  const past = signUpsOf(studio, demoActivity(studio, 'pastInvitation'), 140)
  for (let turn = 0; turn < 4; turn++) handOver(studio, inviterOf(3, past), 118 - turn)

  const buy = signUpsOf(studio, demoActivity(studio, 'groupBuy'), 6)
  const starter = buy({ money: 199 })
  for (const status of [1, 1, 0, 1])
    buy({ money: 199, inviterId: starter.id, clerkId: starter.clerkId, redPacket: { money: 20, status } })
  buy({ money: 199, salesStatus: salesStates.redeemed })
  const hurry = signUpsOf(studio, demoActivity(studio, 'flashSale'), 44)
  for (const salesStatus of [1, 1, 0, 1, 0]) hurry({ money: 199, salesStatus })
  const look = signUpsOf(studio, demoActivity(studio, 'pictures'), 205)
  for (let count = 0; count < 3; count++) look()

  for (const { id, storeId } of collection('activities').where({ storeId: 2 })) {
    const add = signUpsOf(studio, collection('activities').find(id)!, 4)
    for (const money of [0, 0, 0]) add({ money, storeId })
  }
  const activityId = demoActivity(studio, 'invitation').id
  setTarget(studio, 1, 15, { objectType: 2, activityId, objectTitle: '呼朋唤友拓客' })
}
