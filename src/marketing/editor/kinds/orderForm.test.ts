import { expect, test } from 'vitest'
import { activityKinds } from '@/common/activities'
import { asSent, blankOrderForm, faultOfPrices } from './orderForm'

const { groupBuy, enrolment, pictures, flashSale } = activityKinds.codes
const prices = { activityPagePrice: '100', activityPrice: '60', sharePrice: '10' }
const tier = (activityMinNum: string, activityPrice: string) => ({ activityMinNum, activityPrice })

test.each([
  ['sound prices', {}, undefined],
  ['equal prices', { activityPrice: '100', activityRuleEntity: [tier('3', '100')] }, undefined],
  ['more in advance than in all', { activityPrice: '120' }, '原价必须大于或等于预付金额'],
  ['no price', { activityPagePrice: '0', activityPrice: '0' }, '原价必须大于0'],
  ['a reward of all that was paid', { sharePrice: '60.00' }, '分享奖励必须小于预付金额'],
  [
    'a step below the advance',
    { activityRuleEntity: [tier('3', '59.99')] },
    '阶梯价格人数必须大于0、金额不能小于预付金额',
  ],
  ['a step for nobody', { activityRuleEntity: [tier('0', '80')] }, '阶梯价格人数必须大于0、金额不能小于预付金额'],
  ['another kind', { activityType: flashSale, activityPrice: '120' }, undefined],
])('a group buy with %s', (_title, change, fault) => {
  const form = { ...blankOrderForm(), ...prices, activityRuleEntity: [tier('3', '60')], ...change }
  expect(faultOfPrices(form)).toBe(fault)
})

test.each([
  [groupBuy, '', '1'],
  [flashSale, '0', 0],
  [flashSale, '0.00', 0],
  [enrolment, '0.5', 1],
  [pictures, '9', 0],
])('kind %i with the fee "%s" is paid: %s', (activityType, payPrice, payType) => {
  expect(asSent({ ...blankOrderForm(), activityType, payPrice })).toMatchObject({ payType })
})
