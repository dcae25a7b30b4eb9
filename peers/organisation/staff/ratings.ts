import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** The stars that a customer gave a staff member. */
export interface Rating {
  id: number
  clerkId: number
  /** The customer. */
  userName: string
  seryName: string
  average: number
  commentTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    ratings: Rating
  }
}

/** The newest first. */
export const ratingsOf = ({ collection }: Studio, clerkId: number) =>
  collection('ratings')
    .where({ clerkId })
    .toSorted((one, other) => other.commentTime.localeCompare(one.commentTime))

/** To one decimal; 0 for someone without ratings. */
export function averageOf(studio: Studio, clerkId: number) {
  const ratings = ratingsOf(studio, clerkId)
  const sum = ratings.reduce((total, { average }) => total + average, 0)
  return ratings.length && Math.round((sum / ratings.length) * 10) / 10
}

const customers = ['王女士', '李先生', '张女士', '刘女士', '陈先生', '杨女士', '黄女士']
const packageNames = ['百天纪念套系', '周岁派对套系', '亲子全家福', '成长记录套系']
const stars = [5, 4.5, 5, 4, 5, 3.5, 4.5]
/** Those of the first store who meet customers, and how often each was rated. */
const rated = { 2: 4, 4: 9, 5: 6, 6: 23, 7: 12, 8: 7, 9: 14, 10: 5, 11: 11, 12: 3, 15: 8 }

export function seedRatings({ collection }: Studio) {
  for (const [id, count] of Object.entries(rated)) {
    const clerkId = Number(id)
    for (let turn = clerkId; turn < clerkId + count; turn++) {
      collection('ratings').insert({
        clerkId,
        userName: customers[(turn * 3) % customers.length]!,
        seryName: packageNames[turn % packageNames.length]!,
        average: stars[turn % stars.length]!,
        commentTime: minutesAgo(turn * 3 * 24 * 60 + clerkId * 11),
      })
    }
  }
}
