import { draftStore } from '@/core/drafts'

/** What only the selection window of a round knows. The next window of that round takes it up. */
export const { draftOf } = draftStore('selectionDrafts', 'arrangeNum')

export type Draft = ReturnType<typeof draftOf>
