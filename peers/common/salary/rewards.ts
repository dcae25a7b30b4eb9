import { executeWays, rewardTypes } from '../../../facts/salary'
import { monthBefore } from '../../kernel/days'
import { cents, sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'

/** What somebody was rewarded with or fined. */
export interface Reward {
  id: number
  storeId: number
  relatedEmployeeId: number
  relatedEmployeeName: string
  /** The employee's department at the time: its head sees the record. */
  deptId: number
  /** One of `rewardTypes`. */
  type: number
  /** An entry of the dictionary of the type. Its name stays when the entry is deleted. */
  reason: number
  reasonName: string
  amount: number
  /** One of `executeWays`. */
  executeWay: number
  /** A day. */
  executeTime: string
  executeUserId: number
  executeUserName: string
  costBelong: number
  costBelongName: string
  remark: string
  imgUrlList: string[]
  createTime: string
}

export interface RewardDict {
  id: number
  storeId: number
  type: number
  name: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    rewards: Reward
    rewardDicts: RewardDict
  }
}

/**
 * What somebody gets and is fined with the salary of a month ("2026-03"), in cents. What is entered, changed or deleted once
 * a salary is closed goes with the next one, by the difference: nothing is paid twice, or never.
 */
export function rewardsOf({ collection }: Studio, clerkId: number, month: string): Record<'bonus' | 'fine', number> {
  const salaries = new Map(
    collection('salaries')
      .where({ clerkId })
      .map((salary) => [salary.calculateDate, salary]),
  )
  const rewards = collection('rewards').where({ relatedEmployeeId: clerkId, executeWay: executeWays.withSalary })
  const sumFor = (wanted: number, when: string) =>
    sumOf(
      rewards.filter(({ type, executeTime }) => type === wanted && executeTime.startsWith(when)),
      ({ amount }) => cents(amount),
    )

  let bonus = sumFor(rewardTypes.reward, month)
  let fine = sumFor(rewardTypes.penalty, month)
  for (let before = monthBefore(month); salaries.get(before)?.closedOn; before = monthBefore(before)) {
    const told = salaries.get(before)!
    bonus += sumFor(rewardTypes.reward, before) - cents(told.bonusSalary)
    fine += sumFor(rewardTypes.penalty, before) - cents(told.fineSalary)
  }
  return { bonus, fine }
}
