import type { Studio } from '../../kernel/records'

/** Whether customers are asked at a stage; off without a record. */
export interface EvaluationStage {
  id: number
  storeId: number
  stage: number
  status: number
}

/** What customers may pick at a stage. */
export interface EvaluationTag {
  id: number
  storeId: number
  stage: number
  /** One of `evaluationTypes`. */
  type: number
  tagName: string
  /** 1: it is offered. */
  status: number
}

/** What evaluations earn beside their stars. */
export const blankRule = {
  gradeStatus: 0,
  gradeWordNum: 0,
  gradeWordScore: 0,
  gradeImgNum: 0,
  gradeImgScore: 0,
  qualityStatus: 0,
  qualityScoreOne: 1,
  qualityScoreTwo: 1,
  qualityScoreThree: 0,
}
export type EvaluationRule = typeof blankRule & { id: number; storeId: number }

declare module '../../kernel/records' {
  interface RecordKinds {
    evaluationStages: EvaluationStage
    evaluationTags: EvaluationTag
    evaluationRules: EvaluationRule
  }
}

export const ruleOf = ({ collection }: Studio, storeId: number): Readonly<typeof blankRule> =>
  collection('evaluationRules').where({ storeId })[0] ?? blankRule
