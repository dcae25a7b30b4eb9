import { expect, test } from 'vitest'
import type { CallResult } from '../request'
import { afterAnswer, settled, stepBefore, type Failure, type LastSave, type Step } from './lastSave'

const doubt = { wanted: { amount: 5 }, knownIds: [] }
const lost: Failure<unknown> = { ok: false, why: 'failed', msg: '', end: () => {} }
const kept: Failure<unknown> = { ...lost, again: async () => lost }
type Last = LastSave<{ amount: number }, unknown, unknown>
const open = (failure?: Failure<unknown>): Last => ({ is: 'open', doubt, failure })
const money = { canLookUp: true, isMoney: true }

test.each<[string, Last, number, Parameters<typeof stepBefore>[2], Step]>([
  ['nothing is open', settled, 5, { canLookUp: true }, 'send'],
  ['the service keeps its answers', open(kept), 6, { canLookUp: false }, 'askService'],
  ['the same, of several requests', open(kept), 5, { canLookUp: true, hasSteps: true }, 'sendAgain'],
  ['the same amount', open(kept), 5, money, 'askService'],
  ['a corrected amount, which must not be sent as it was', open(kept), 6, money, 'lookUp'],
  ['the service keeps nothing', open(lost), 5, { canLookUp: true }, 'lookUp'],
  ['the window died over it', open(), 5, { canLookUp: true }, 'lookUp'],
  ['nobody but the user can tell', open(lost), 5, { canLookUp: false }, 'askUser'],
  ['it was done meanwhile', { is: 'done', earlier: { ...doubt, data: 1, msg: '' } }, 6, money, 'goOn'],
])('before the next save: %s', (_, last, amount, means, step) => {
  expect(stepBefore(last, { amount }, means)).toBe(step)
})

test.each<[CallResult<unknown>, Last['is']]>([
  [lost, 'open'],
  [{ ok: true, data: 1, msg: '' }, 'settled'],
  [{ ok: false, why: 'refused', msg: '' }, 'settled'],
  [{ ok: false, why: 'failed', msg: '' }, 'settled'], // a mere question: it had no key
])('after %j the save is %s', (result, is) => {
  expect(afterAnswer(doubt, result).is).toBe(is)
})
