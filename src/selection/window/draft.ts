import { signedInUser } from '@/common/session'
import { draftStore } from '@/core/drafts'

/** What only the selection window of a round knows. The next window of that round takes it up. */
export const { draftOf } = draftStore('selectionDrafts', 'arrangeNum')

/** What somebody was typing there in their own name: a colleague at the same computer begins anew. */
export const personalDraftOf = (arrangeNum: string) => draftOf(`${arrangeNum} ${signedInUser().clerkId}`)

export type Draft = ReturnType<typeof draftOf>
