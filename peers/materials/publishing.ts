/** `status` of articles and films that customers find once they are published. */
export const publishStates = { draft: '0', published: '1', takenDown: '2' }
export type PublishState = keyof typeof publishStates

/** What staff can do with a content: it never becomes a draft again. */
export const isDecision = (status: string) => status === publishStates.published || status === publishStates.takenDown
