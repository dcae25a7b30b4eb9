export const blankStudyPlan = {
  title: '',
  /** The first moment of the last day, in milliseconds. */
  endTimestamp: 0,
  content: '',
  credits: 0,
  courseIds: [] as number[],
  userIds: [] as number[],
  isExam: 0,
}

/** What some people are to study until a day. An exam that belongs to it names it as `planId`. */
export type StudyPlan = Readonly<typeof blankStudyPlan> & {
  id: number
  storeId: number
  clerkId: number
  createTime: string
  /** The last day of an extension, if there is one. */
  extendedTo: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    studyPlans: StudyPlan
  }
}
