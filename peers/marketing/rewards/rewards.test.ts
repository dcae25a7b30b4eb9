import { expect, test } from 'vitest'
import { signUpStates } from '../../../facts/marketing'
import { askStudio } from '../../../test/askStudio'
import { auditSignUp } from '../../common/marketing/auditSignUp'
import { demoActivity } from '../activities/seedActivities'
import { addSignUp } from '../sign-ups/addSignUp'

const manager = 1
const path = '/kestrow_open_platform/renren-fast/jia/friend/product/'

test('a friend who was found valid brings the inviter to a tier, once, and makes a customer of the store', () => {
  const { records } = askStudio()
  const claims = records.collection('rewardClaims')
  const activity = demoActivity(records, 'invitation')
  const inviter = addSignUp(records, activity, { name: '顾盼', phone: '13900001000' })
  const friends = [1, 2, 3, 4].map((turn) =>
    addSignUp(records, activity, { name: `好友${turn}`, phone: `1390000100${turn}`, inviterId: inviter.id }),
  )
  const earned = () => claims.where({ signUpId: inviter.id }).map(({ inviterPersonNum }) => inviterPersonNum)
  auditSignUp(records, friends[0]!, signUpStates.valid)
  auditSignUp(records, friends[1]!, signUpStates.valid)
  auditSignUp(records, friends[2]!, signUpStates.invalid)
  expect(earned()).toEqual([])
  auditSignUp(records, friends[3]!, signUpStates.valid)
  auditSignUp(records, records.collection('signUps').find(friends[2]!.id)!, signUpStates.valid)
  expect(earned()).toEqual([3])
  expect(records.collection('customers').where({ mobile: '13900001004' })).toMatchObject([
    { activityOrderId: friends[3]!.id, exploiterId: activity.createrId },
  ])
})

test('who is struck out fetches nothing, and without merging everybody gets the goods of one tier', () => {
  const { records } = askStudio()
  const { collection } = records
  const { id, form } = demoActivity(records, 'invitation')
  const activity = collection('activities').patch(id, { form: { ...form, mergeRight: '0' } })!
  const join = (turn: number, inviterId = 0) =>
    addSignUp(records, activity, {
      name: '好友',
      phone: `1390000200${turn}`,
      inviterId,
      auditStatus: signUpStates.valid,
    })
  const inviter = join(0)
  const friends = [1, 2, 3].map((turn) => join(turn, inviter.id))
  const earned = () =>
    collection('rewardClaims')
      .where({ signUpId: inviter.id })
      .map((claim) => claim.inviterPersonNum)
  expect(earned()).toEqual([3])
  const struck = auditSignUp(records, friends[0]!, signUpStates.invalid)
  expect(earned()).toEqual([])
  auditSignUp(records, struck, signUpStates.valid)
  for (const turn of [4, 5]) join(turn, inviter.id)
  expect(earned()).toEqual([5, 5])
  auditSignUp(records, inviter, signUpStates.invalid)
  expect(earned()).toEqual([])
})

test('a good stays while it is promised, and never counts fewer than were handed over', async () => {
  const { records, ask } = askStudio()
  const goods = records.collection('rewardGoods')
  const [bag, balloon] = ['亲子帆布袋', '气球礼包'].map((name) => goods.where({ storeId: 1, name })[0]!)
  expect(await ask(manager, `get ${path}deleteProduct?id=${bag!.id}`)).toMatchObject({ code: 10 })
  expect(await ask(manager, `post ${path}addProduct`, { ...balloon, productCount: '3' })).toMatchObject({ code: 10 })
  expect(await ask(manager, `post ${path}addProduct`, { ...balloon, productCount: '4' })).toMatchObject({ code: 0 })
  const { data } = await ask(manager, `post ${path}productList`, { name: balloon!.name })
  expect(data).toMatchObject({ list: [{ receiveCount: 4, elseCount: 0 }], total: 1 })
})
