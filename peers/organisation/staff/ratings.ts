import { evaluationsOf, starsOf } from '../../common/salary/evaluations'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'

const toOneDecimal = (number: number) => Math.round(number * 10) / 10

/** The stars that customers gave somebody, the newest first. */
export const ratingsOf = (studio: Studio, clerkId: number) =>
  evaluationsOf(studio, clerkId).map(({ id, customerName, seryName, createTime, scores }) => {
    const own = scores.filter((score) => score.clerkId === clerkId)
    const average = toOneDecimal(sumOf(own, starsOf) / own.length / 3)
    return { id, userName: customerName, seryName, average, commentTime: createTime }
  })

/** To one decimal; 0 for someone without ratings. */
export function averageOf(studio: Studio, clerkId: number) {
  const ratings = ratingsOf(studio, clerkId)
  return ratings.length && toOneDecimal(sumOf(ratings, ({ average }) => average) / ratings.length)
}
