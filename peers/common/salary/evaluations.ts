import type { Studio } from '../../kernel/records'

/** What a post is scored by at a stage, from 1 to 5 each. */
export interface Indicators {
  /** The post, as evaluations number it; null for whoever receives customers before a sale. */
  clerkType: number | null
  tagName1: string
  tagName2: string
  tagName3: string
}
export interface TagClerk extends Indicators {
  id: number
  storeId: number
  stage: number
  status: number
}
/** Before a sale there is nothing to set. */
export const receptionIndicators = { id: 0, clerkType: null, tagName1: '热情', tagName2: '专业', tagName3: '环境' }

export interface PostScore {
  clerkId: number
  clerkName: string
  /** The record of the indicators, 0 for the reception's. */
  tagClerkId: number
  clerkType: number | null
  name1: string
  score1: number
  name2: string
  score2: number
  name3: string
  score3: number
}

/** What a customer said of those who served them. */
export interface Evaluation {
  id: number
  storeId: number
  /** One of `evaluationStages`. */
  stage: number
  /** One of `opinions`. */
  type: number
  /** The names of the tags that the customer picked, joined by commas. */
  tags: string
  content: string
  /** Addresses joined by commas. */
  imgUrls: string
  /** 1: other customers see it. */
  status: number
  customerName: string
  /** Empty before a sale, as is the package. */
  orderNum: string
  seryId: number | ''
  seryName: string
  createTime: string
  scores: PostScore[]
}

declare module '../../kernel/records' {
  interface RecordKinds {
    evaluations: Evaluation
    tagClerks: TagClerk
  }
}

export const starsOf = ({ score1, score2, score3 }: PostScore) => score1 + score2 + score3

/** What customers said of somebody, the newest first. */
export const evaluationsOf = ({ collection }: Studio, clerkId: number) =>
  collection('evaluations')
    .all()
    .filter(({ scores }) => scores.some((score) => score.clerkId === clerkId))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime))
