import { localText } from '@/core/storage'

/** The release that the user declined last. */
export const skippedRelease = localText('skipUpdated')
