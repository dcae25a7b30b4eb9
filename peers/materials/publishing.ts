import { publishStates } from '../../facts/content'

export type PublishState = keyof typeof publishStates

/** What staff can do with a content: it never becomes a draft again. */
export const isDecision = (status: string) => status === publishStates.published || status === publishStates.takenDown
