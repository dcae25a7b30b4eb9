/** The stage that photos belong to, as `status` of photos, imports and tasks. */
export const photoStages = { shooting: 0, beginner: 1, select: 2, refiner: 3, designer: 4 } as const

/** `pushYunStatus`: how far the photos of a round's stage are on their way to cloud storage. */
export const cloudStates = { nothingImported: -1, notPushed: 0, pushing: 1, pushed: 2, waiting: 3 } as const

/** What an image server does, task by task. */
export const taskTypes = { import: 0, push: 1, sync: 2 } as const
/** `importStatus` */
export const taskStates = { waiting: 0, running: 1, waitingForCloud: 2, done: 3, failed: 4 } as const
