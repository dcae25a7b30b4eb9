export const questionTypes = { single: 0, multiple: 1, judgement: 2, essay: 3 } as const

/** `status` of somebody's part in an exam. */
export const examStates = { notTaken: 0, running: 1, failed: 2, passed: 3, toMark: 4 } as const
/** `examStatus`: where an exam's own window lies. */
export const examPeriods = { ahead: 0, running: 1, over: 2 } as const

/** `status` of a study plan, of one of its people, and of one of their lessons. */
export const planStates = {
  untouched: 0,
  begun: 1,
  done: 2,
  overdue: 3,
  doneLate: 4,
  extended: 5,
  doneExtended: 6,
} as const

/** What staff get credits for. */
export const awardKinds = { visit: 0, lesson: 2, plan: 4, exam: 5 } as const

/** `status` of one run of an offline course. */
export const scheduleStates = { running: 1, closed: 2, refunding: 3, refunded: 4, full: 5 } as const
