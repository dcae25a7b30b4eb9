export const rewardTypes = { reward: 1, penalty: 2 } as const
/** In cash it is settled at once, otherwise with the month's salary. */
export const executeWays = { cash: 0, withSalary: 1 } as const

/** What is paid beside base salaries; each kind has categories of its own, and each of these a plan. */
export const planTypes = { performance: 1, pieces: 2, reward: 3 } as const
/** `countType`: money counts when it was received, or once all was paid. */
export const countTypes = { received: 1, paidUp: 2 } as const
/** `stepType` of a figure, and so what it is: yuan, a number of things, a percentage. */
export const figureTypes = { money: 1, pieces: 2, percentage: 3 } as const

/** When a customer is asked. Nobody is asked after the order as a whole any more. */
export const evaluationStages = { before: 0, shooting: 1, selection: 2, look: 3, pickup: 4, order: 5 } as const
/** How a customer was content. */
export const evaluationTypes = { good: 1, medium: 2, bad: 3 } as const
