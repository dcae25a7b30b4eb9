import { uploadToMarketing } from '@/core/uploads'

/** Pictures of the contents that the operator publishes. */
export const uploadPicture = uploadToMarketing('upload')
